/*
 * Answers a player's requests about single items: claiming a crate or level reward, starting a
 * crate's unlock, listing crates, selling pets and trading pass rewards. Apart from the listing,
 * each request goes to a rule object or private helper that works on the player's record and
 * returns an error code, while a fresh Grant collects what the player gains, if anything. A code
 * other than Success becomes a reply that holds just that code. On success the reply is built
 * last, because it reads the Grant and, for most requests, the player's record after the change.
 */
using Api;
using Google.Protobuf.Collections;
using Protocol;

namespace Server;

/// <summary>Carries out players' requests for single items, such as to open a crate or to sell a pet.</summary>
public sealed class ItemDesk(Crates crates, Grants grants, Levels levels, Pets pets, HeldRewards held, PlayerMessages messages)
{
    public ClaimItemReply Claim(PlayerCall call, GameRecord game, ClaimItemRequest request)
    {
        var grant = new Grant();
        var code = request.Type switch
        {
            ClaimType.Battlecase => OpenCrate(game, SlotOf(request.Context), request.ItemId, call.Now, grant),
            ClaimType.Progression => ClaimLevelRewardOrHatchPod(game, request.ItemId, call.Now, grant),
            _ => ErrorCode.PlayerClaimInvalidItem,
        };
        if (code != ErrorCode.Success)
            return Calls.ReplyWith<ClaimItemReply>(code);
        return new ClaimItemReply
        {
            Rewards = { grant.Shown },
            PlayerGame = messages.OwnRecord(call.Account),
            PlayerGameEncrypted = PlayerMessages.Sealed(call.Account),
        };
    }

    /// <summary>
    /// Brings no goods, so it needs no Grant; the contents come with a later Claim of type
    /// Battlecase.
    /// </summary>
    public UnlockItemReply Unlock(PlayerCall call, GameRecord game, UnlockItemRequest request)
    {
        var code = crates.StartUnlock(game, SlotOf(request.Context), request.ItemId, call.Now);
        if (code != ErrorCode.Success)
            return Calls.ReplyWith<UnlockItemReply>(code);
        return new UnlockItemReply
        {
            PlayerGame = messages.OwnRecord(call.Account),
            PlayerGameEncrypted = PlayerMessages.Sealed(call.Account),
        };
    }

    /// <summary>
    /// Limit equals the number of entries in Crates, since both come from the same slots, and the
    /// entries keep the slots' order.
    /// </summary>
    public GetPlayerCrateReply CratesOf(PlayerCall call, GameRecord game) => new()
    {
        Limit = game.Slots.Count,
        Crates = { game.Slots.Select(slot => new PlayerCrate { ItemId = slot.Crate, IsAvailable = slot.IsReady(call.Now) }) },
    };

    public SellItemReply Sell(PlayerCall call, GameRecord game, SellItemRequest request)
    {
        var grant = new Grant();
        // A repeated order with the same name and item refills the grant from the stored result
        // and sells nothing, even if the quantity differs. The lambda must fill this same grant,
        // because Once stores its contents. An order without a name sells each time.
        var code = Orders.Once(game, request.Order, request.ItemId, grant, () => pets.Sell(game, request.ItemId, request.Quantity, call.Now, grant));
        if (code != ErrorCode.Success)
            return Calls.ReplyWith<SellItemReply>(code);
        // Reports what was really sold, which can be less than requested: at a rate of 3 pets per
        // lot, a request for 7 sells 2 lots, so Quantity is 6.
        return new SellItemReply
        {
            Rewards = { grant.Shown },
            SoldItem = new SoldItem { ItemId = request.ItemId, Quantity = grant.Sold },
            PlayerGame = messages.OwnRecord(call.Account),
            PlayerGameEncrypted = PlayerMessages.Sealed(call.Account),
        };
    }

    /// <summary>Trades a reward of the season pass for something else, because the player already has the item.</summary>
    public ConvertRewardReplyV2 Trade(PlayerCall call, GameRecord game, ConvertRewardRequestV2 request)
    {
        var grant = new Grant();
        var code = request.Type == ConvertRewardType.PumblePass ? held.Trade(game, request.ItemId, call.Now, grant) : ErrorCode.PlayerClaimNoRewardsAvailable;
        if (code != ErrorCode.Success)
            return Calls.ReplyWith<ConvertRewardReplyV2>(code);
        return new ConvertRewardReplyV2 { Type = request.Type, Rewards = { grant.Shown } };
    }

    ErrorCode OpenCrate(GameRecord game, int slot, string crate, long now, Grant grant)
    {
        var code = crates.Open(game, slot, crate, now, out var contents);
        // GiveCrate returns a grant of its own, which has to be merged into the caller's, whereas
        // Give fills the one passed to it.
        if (code == ErrorCode.Success)
            grant.Add(grants.GiveCrate(game, contents, now));
        return code;
    }

    /// <summary>
    /// Gives the player a level's reward. If that is refused and the player has a pod of this kind, hatches the pod, since clients request both in the same
    /// way.
    /// </summary>
    ErrorCode ClaimLevelRewardOrHatchPod(GameRecord game, string item, long now, Grant grant)
    {
        var code = ClaimLevelReward(game, item, now, grant);
        if (code == ErrorCode.Success)
            return code;
        // Pods are kept in the wallet, like coins.
        var hasPod = pets.IsPod(item) && game.Coins(item) > 0;
        // Hatch takes one pod without checking that the kind exists or that the player has any, so
        // both must be settled here. Without a pod, the client gets the reason why the level
        // reward was refused.
        if (!hasPod)
            return code;
        pets.Hatch(game, item, now, grant);
        return ErrorCode.Success;
    }

    /// <summary>
    /// All refusals come before the first change, so the caller can still try a pod afterwards.
    /// Reaching the exact level is enough: a reward of level 5 is refused at 4 and given at 5.
    /// </summary>
    ErrorCode ClaimLevelReward(GameRecord game, string item, long now, Grant grant)
    {
        if (levels.LevelGiving(item) is not { } level)
            return ErrorCode.PlayerLevelprogressionRewardNotFound;
        if (game.Statistic(PlayerStatistics.LEVEL) < level)
            return ErrorCode.PlayerLevelprogressionRewardNotUnlocked;
        if (game.ClaimedLevelRewards.Contains(item))
            return ErrorCode.PlayerLevelprogressionRewardAlreadyClaimed;
        // Claims are noted by item, not by level, so an item can be claimed here only once.
        game.ClaimedLevelRewards.Add(item);
        grants.Give(game, [new Goods(item, 1)], now, grant);
        return ErrorCode.Success;
    }

    /// <summary>Index of the crate slot that the request names; -1 if it names none.</summary>
    static int SlotOf(MapField<string, Value> context) => context.TryGetValue("slotIndex", out var slot) && slot.HasIntValue ? slot.IntValue : -1;
}
