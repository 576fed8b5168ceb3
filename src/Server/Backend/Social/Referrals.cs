using Api;
using Protocol;

namespace Server;

/// <summary>
/// Rewards players for bringing friends. The first valid invitation link that a player follows makes them a friend of its sender at once. Later ones only
/// lead to a friend request.
/// </summary>
public sealed class Referrals(PlayerRules rules, AccountRules limits, Grants grants, PushPost post, Requests requests)
{
    const string kCreator = "creator";

    /// <summary>
    /// Purpose of a link that invites a friend and was copied by its sender. Clients calculate it from the type of the invitation and the way of sharing.
    /// </summary>
    const int kFriendInviteByCopiedLink = 16;

    /// <summary>The code for a player's invitation links. It stays the same until <see cref="InvalidateLinks"/> is called.</summary>
    public static string CodeOf(Account account, GameRecord game)
    {
        if (game.Invitation == "")
            game.Invitation = Secrets.NewInvitation();
        return account.ShortId + game.Invitation;
    }

    /// <summary>
    /// Makes the player's earlier invitation links invalid. A former friend or a blocked player may still have one, and could come back under another name.
    /// </summary>
    public static void InvalidateLinks(GameRecord game) => game.Invitation = "";

    public ConsumeCodeReply Consume(PlayerCall call, GameRecord game, ConsumeCodeRequest request)
    {
        if (request.ReferralType == kCreator)
            return ConsumeCreatorCode(game, request.ReferralCode);
        if (FindSender(call, request.ReferralCode) is not { Game: { } senderGame } sender || !MayInvite(call.Store, sender.Id, call.Account.Id))
            return Calls.ReplyWith<ConsumeCodeReply>(ErrorCode.PlayerConsumereferalcodeCodeNotFound);
        var isValid = senderGame.Invitation != "" && request.ReferralCode == sender.ShortId + senderGame.Invitation;
        var wasInvitedBefore = game.ReferredBy != "";
        var hasInvitedSender = senderGame.ReferredBy == call.Account.Id;
        if (!isValid || wasInvitedBefore || hasInvitedSender)
            return Ask(call, sender.Id);

        game.ReferredBy = sender.Id;
        game.OwesThanks = true;
        // Only the rewards for bringing friends are limited, not the single one for the new player.
        grants.Give(game, [new Goods(limits.Referral.Item, limits.Referral.Quantity)], call.Now);
        game.ReferrerPaid = Pay(senderGame, call.Now);
        Friendships.Make(call.Store, call.Account.Id, sender.Id, call.Now, sourceForOne: "referrer", sourceForOther: "referred");
        return new ConsumeCodeReply
        {
            // The caller's client follows this link, so it must not come from another player's client.
            ReferralDataAsJson = Json.Write(new Dictionary<string, object>
            {
                ["view"] = "friends",
                ["senderId"] = sender.Id,
                ["senderName"] = sender.DisplayName,
                ["senderAvatar"] = senderGame.Equipped,
                ["purp"] = kFriendInviteByCopiedLink,
            }),
        };
    }

    ConsumeCodeReply ConsumeCreatorCode(GameRecord game, string code)
    {
        if (!rules.CreatorCodes.Contains(code))
            return Calls.ReplyWith<ConsumeCodeReply>(ErrorCode.PlayerConsumereferalcodeCodeNotFound);
        game.CreatorCode = code;
        var link = new Dictionary<string, object> { ["view"] = "home", ["refer_code"] = code };
        return new ConsumeCodeReply { ReferralDataAsJson = Json.Write(link) };
    }

    /// <summary>The player whose short id stands at the beginning of the code; null if there is none.</summary>
    static Account? FindSender(PlayerCall call, string code)
    {
        var shortId = code[..Math.Min(Secrets.kShortIdLength, code.Length)];
        var id = call.Store.Query("SELECT id FROM accounts WHERE short_id = $1", row => row.GetString(0), shortId).FirstOrDefault();
        return id is null ? null : call.Store.Find(id);
    }

    /// <summary>
    /// Only sends a friend request, since the code doesn't count as an invitation. It may be outdated, for example, or the player was invited before. An
    /// answer without data tells the client that it is only a request.
    /// </summary>
    ConsumeCodeReply Ask(PlayerCall call, string sender)
    {
        if (Friendships.Are(call.Store, call.Account.Id, sender))
            return Calls.ReplyWith<ConsumeCodeReply>(ErrorCode.PlayerConsumereferalcodeCodeAlreadyConsumed);
        var request = Requests.ToBeFriends(call.Account.Id, sender);
        // Friend requests don't expire.
        if (requests.Send(call, request, expires: 0) != ErrorCode.Success)
            return Calls.ReplyWith<ConsumeCodeReply>(ErrorCode.PlayerConsumereferalcodeCodeNotFound);
        return new();
    }

    /// <summary>
    /// Sends a push to the player whose invitation the caller has accepted. Returns false if `sender` is somebody else, or if the push was sent before.
    /// </summary>
    public bool Announce(PlayerCall call, string sender)
    {
        if (call.Account.Game is not { OwesThanks: true } game || game.ReferredBy != sender)
            return false;
        game.OwesThanks = false;
        KeyValuePair<string, string>[] link = game.ReferrerPaid > 0 ? [new("item", limits.Referral.Item)] : [];
        post.Send(call, sender, kind: "ref_acc", tag: "ref_acc" + call.Account.Id, link);
        return true;
    }

    /// <summary>
    /// Whether one player can invite the other. They can't if both have used the same device, as with a second account, or if one has blocked the other.
    /// </summary>
    static bool MayInvite(StoreTransaction store, string sender, string guest) =>
        !Sessions.ShareDevice(store, sender, guest) && !Friendships.IsBlocked(store, sender, guest) && !Friendships.IsBlocked(store, guest, sender);

    int Pay(GameRecord game, long now)
    {
        var amount = Math.Min(limits.Referral.Quantity, limits.Referral.MostInTotal - game.ReferralPaid);
        if (amount <= 0)
            return 0;
        game.ReferralPaid += amount;
        grants.Give(game, [new Goods(limits.Referral.Item, amount)], now);
        return amount;
    }
}
