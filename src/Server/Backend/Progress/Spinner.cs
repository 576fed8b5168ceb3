using System.Globalization;
using System.Text.Json.Nodes;
using Api;

namespace Server;

/// <summary>The reward wheels. The result is drawn here before anybody turns them, whatever the client says it won.</summary>
public sealed class Spinner(SpinnerRules rules, Grants grants, Random chance)
{
    const string kFreeTurns = "spin";
    const string kClipTurns = "spin for a clip";
    const string kTurn = "turn-";
    const string kClipTurn = "clip-";

    public SpinnerRewardGetReply Look(GameRecord game, SpinnerType type, long now)
    {
        var wheel = WheelOf(type);
        var state = StateOf(game, type);
        var turns = Turns(game, now);
        var final = Describe(wheel[state.Drawn]);
        final.AppliedTo = NameOf(state.Turn, type == SpinnerType.Dailyspin && turns.Type == SpinStatusType.Adspin);
        var reply = new SpinnerRewardGetReply
        {
            Type = type,
            Rewards = { wheel.Select(Describe) },
            FinalRewards = { final },
            CustomData = ShowOf(type),
        };
        if (type == SpinnerType.Dailyspin)
            reply.SpinStatusInfo.Add(turns);
        return reply;
    }

    /// <param name="asked">The turn that the player saw. Whoever asks for the last one again has lost the answer, and only gets that.</param>
    public ErrorCode Turn(GameRecord game, SpinnerType type, string asked, long now, Grant grant)
    {
        var state = StateOf(game, type);
        // a clip that was watched before midnight does not take the free turn of the new day
        var isForClip = asked.StartsWith(kClipTurn, StringComparison.Ordinal);
        if (asked == NameOf(state.Turn - 1, isForClip))
        {
            grant.Rewards.AddRange(state.Won);
            foreach (var (item, instead) in state.WonInstead)
                grant.Duplicates[item] = instead;
            return ErrorCode.Success;
        }
        if (asked != "" && asked != NameOf(state.Turn, isForClip))
            return ErrorCode.PlayerClaimNoRewardsAvailable;
        var paid = type == SpinnerType.Dailyspin ? TakeTurn(game, now, isForClip) : PayTurn(game);
        if (paid != ErrorCode.Success)
            return paid;
        var piece = WheelOf(type)[state.Drawn];
        grants.Give(game, [new Goods(piece.Id, piece.Qt)], now, grant);
        foreach (var (item, instead) in grant.Duplicates)
            state.Traded[item] = instead;
        state.Won = [.. grant.Rewards];
        state.WonInstead = new(grant.Duplicates);
        state.Drawn = Draw(type);
        state.Turn++;
        game.Did(Deeds.kSpins);
        return ErrorCode.Success;
    }

    /// <summary>Tells what an item won twice was traded for; it was paid with the turn itself.</summary>
    public static Goods? Trade(GameRecord game, SpinnerType type, string item) =>
        game.Wheels.TryGetValue((int)type, out var state) && state.Traded.Remove(item, out var instead) ? instead : null;

    /// <summary>Turns for clips are counted only when the free ones are gone: the client shows them first.</summary>
    public SpinStatus Turns(GameRecord game, long now, bool isForClip = false)
    {
        var today = DailyCounts.Of(game, now);
        var isFree = !isForClip && today[kFreeTurns] < rules.Daily.FreePerDay;
        return new SpinStatus
        {
            Type = isFree ? SpinStatusType.Freespin : SpinStatusType.Adspin,
            Total = isFree ? rules.Daily.FreePerDay : rules.Daily.AdPerDay,
            Used = today[isFree ? kFreeTurns : kClipTurns],
            ResetIn = Seasons.MidnightAfter(now),
        };
    }

    ErrorCode TakeTurn(GameRecord game, long now, bool isForClip)
    {
        var turns = Turns(game, now, isForClip);
        if (turns.Used >= turns.Total)
            return ErrorCode.PlayerClaimNoRewardsAvailable;
        DailyCounts.Of(game, now).Count(turns.Type == SpinStatusType.Freespin ? kFreeTurns : kClipTurns);
        return ErrorCode.Success;
    }

    ErrorCode PayTurn(GameRecord game)
    {
        foreach (var (currency, price) in rules.Store.Price)
        {
            if (game.Coins(currency) < price)
                return ErrorCode.PurchaseMakePurchaseInsufficientCurrency;
            game.Add(currency, -price);
        }
        return ErrorCode.Success;
    }

    WheelState StateOf(GameRecord game, SpinnerType type)
    {
        if (!game.Wheels.TryGetValue((int)type, out var state))
            game.Wheels[(int)type] = state = new WheelState();
        if (state.Drawn < 0 || state.Drawn >= WheelOf(type).Count)
            state.Drawn = Draw(type);
        return state;
    }

    int Draw(SpinnerType type) => chance.Pick(WheelOf(type).Index(), piece => piece.Item.Weight).Index;

    IReadOnlyList<WheelPiece> WheelOf(SpinnerType type) => type == SpinnerType.Dailyspin ? rules.Daily.Wheel : rules.Store.Wheel;

    /// <summary>How the wheel presents itself, with the rarity of each piece: rewards on the wire know fewer.</summary>
    string ShowOf(SpinnerType type)
    {
        var show = JsonNode.Parse((type == SpinnerType.Dailyspin ? rules.Daily.Show : rules.Store.Show).GetRawText())!;
        show["rty"] = new JsonArray([.. WheelOf(type).Select(piece => JsonValue.Create(piece.Rarity))]);
        return show.ToJsonString();
    }

    static string NameOf(int turn, bool isForClip) =>
        turn > 0 ? (isForClip ? kClipTurn : kTurn) + turn.ToString(CultureInfo.InvariantCulture) : "none";

    static Reward Describe(WheelPiece piece) => new() { ItemId = piece.Id, Quantity = piece.Qt, Rarity = RarityOf(piece.Rarity) };

    /// <summary>The wire knows fewer rarities than the catalogue.</summary>
    static Rarity RarityOf(string rarity) => rarity switch
    {
        "rare" => Rarity.Rare,
        "epic" => Rarity.Epic,
        "legendary" or "iconic" => Rarity.Legendary,
        "free" => Rarity.Free,
        _ => Rarity.Common,
    };
}
