using System.Globalization;
using System.Text.Json.Nodes;
using Api;

namespace Server;

/// <summary>The reward wheels. The server draws each result before the wheel turns, and ignores which reward the client claims.</summary>
public sealed class Spinner(SpinnerRules rules, Grants grants, Random chance)
{
    const string kFreeTurns = "spin";
    const string kAdTurns = "spin for a clip";
    const string kTurnPrefix = "turn-";
    const string kAdTurnPrefix = "clip-";

    public SpinnerRewardGetReply Look(GameRecord game, SpinnerType type, long now)
    {
        var wheel = WheelOf(type);
        var state = StateOf(game, type);
        var turns = Turns(game, now);
        var final = Describe(wheel[state.Drawn]);
        var isForAd = type == SpinnerType.Dailyspin && turns.Type == SpinStatusType.Adspin;
        // The client sends this id back when it claims the reward.
        final.AppliedTo = TurnIdOf(state.Turn, isForAd);
        var reply = new SpinnerRewardGetReply
        {
            Type = type,
            Rewards = { wheel.Select(Describe) },
            FinalRewards = { final },
            CustomData = LookOf(type),
        };
        if (type == SpinnerType.Dailyspin)
            reply.SpinStatusInfo.Add(turns);
        return reply;
    }

    /// <param name="asked">
    /// Id of the turn, as sent to the client by <see cref="Look"/>; empty for the next turn. If the client repeats the id of the last turn, it never received
    /// the response. It then gets the same result again, and no new turn is taken.
    /// </param>
    public ErrorCode Turn(GameRecord game, SpinnerType type, string asked, long now, Grant grant)
    {
        var state = StateOf(game, type);
        var asksAgain = IsIdOf(state.Turn - 1, asked);
        if (asksAgain)
        {
            grant.Rewards.AddRange(state.Won);
            foreach (var (item, instead) in state.WonInstead)
                grant.Duplicates[item] = instead;
            return ErrorCode.Success;
        }
        if (asked != "" && !IsIdOf(state.Turn, asked))
            return ErrorCode.PlayerClaimNoRewardsAvailable;
        var hasWatchedAd = asked.StartsWith(kAdTurnPrefix, StringComparison.Ordinal);
        var paid = type == SpinnerType.Dailyspin ? TakeTurn(game, now, hasWatchedAd) : PayTurn(game);
        if (paid != ErrorCode.Success)
            return paid;
        var piece = WheelOf(type)[state.Drawn];
        grants.Give(game, [new Goods(piece.Id, piece.Qt)], now, grant);
        // The client may ask for each replacement later, and TakeReplacement responds.
        foreach (var (item, instead) in grant.Duplicates)
            state.Traded[item] = instead;
        state.Won = [.. grant.Rewards];
        state.WonInstead = new(grant.Duplicates);
        state.Drawn = Draw(type);
        state.Turn++;
        game.CountAction(Deeds.kSpins);
        return ErrorCode.Success;
    }

    /// <summary>
    /// Reports what the player got in a turn instead of an item that they already had; null if there is nothing to report. Each replacement is reported
    /// once, and isn't given again.
    /// </summary>
    public static Goods? TakeReplacement(GameRecord game, SpinnerType type, string item)
    {
        if (!game.Wheels.TryGetValue((int)type, out var state))
            return null;
        return state.Traded.Remove(item, out var instead) ? instead : null;
    }

    /// <summary>The player's free turns of today or, when those are used up, the turns for video ads.</summary>
    public SpinStatus Turns(GameRecord game, long now)
    {
        var free = TurnsOf(SpinStatusType.Freespin, game, now);
        return free.Used < free.Total ? free : TurnsOf(SpinStatusType.Adspin, game, now);
    }

    SpinStatus TurnsOf(SpinStatusType type, GameRecord game, long now) => new()
    {
        Type = type,
        Total = type == SpinStatusType.Freespin ? rules.Daily.FreePerDay : rules.Daily.AdPerDay,
        Used = DailyCounts.Of(game, now)[CounterOf(type)],
        ResetIn = Seasons.MidnightAfter(now),
    };

    static string CounterOf(SpinStatusType type) => type == SpinStatusType.Freespin ? kFreeTurns : kAdTurns;

    ErrorCode TakeTurn(GameRecord game, long now, bool hasWatchedAd)
    {
        // A video ad that was watched before midnight must not use up the free turn of the new day.
        var turns = hasWatchedAd ? TurnsOf(SpinStatusType.Adspin, game, now) : Turns(game, now);
        if (turns.Used >= turns.Total)
            return ErrorCode.PlayerClaimNoRewardsAvailable;
        DailyCounts.Of(game, now).Increment(CounterOf(turns.Type));
        return ErrorCode.Success;
    }

    ErrorCode PayTurn(GameRecord game)
    {
        foreach (var (currency, price) in rules.Store.Price)
        {
            // A refused call isn't saved, so the player also keeps the currencies that this loop has already deducted.
            if (game.Coins(currency) < price)
                return ErrorCode.PurchaseMakePurchaseInsufficientCurrency;
            game.Add(currency, -price);
        }
        return ErrorCode.Success;
    }

    /// <summary>The player's state of a wheel. Draws the next result if there is none yet, or if the wheel has lost the piece that was drawn.</summary>
    WheelState StateOf(GameRecord game, SpinnerType type)
    {
        if (!game.Wheels.TryGetValue((int)type, out var state))
        {
            state = new WheelState();
            game.Wheels[(int)type] = state;
        }
        if (state.Drawn < 0 || state.Drawn >= WheelOf(type).Count)
            state.Drawn = Draw(type);
        return state;
    }

    int Draw(SpinnerType type) => chance.Pick(WheelOf(type).Index(), piece => piece.Item.Weight).Index;

    IReadOnlyList<WheelPiece> WheelOf(SpinnerType type) => type == SpinnerType.Dailyspin ? rules.Daily.Wheel : rules.Store.Wheel;

    /// <summary>The wheel's look as JSON. It includes the rarities of the pieces, since messages have fewer rarities.</summary>
    string LookOf(SpinnerType type)
    {
        var show = type == SpinnerType.Dailyspin ? rules.Daily.Show : rules.Store.Show;
        var look = JsonNode.Parse(show.GetRawText())!;
        look["rty"] = new JsonArray([.. WheelOf(type).Select(piece => JsonValue.Create(piece.Rarity))]);
        return look.ToJsonString();
    }

    /// <summary>Whether the id stands for this turn, be it a free one or one for a video ad.</summary>
    static bool IsIdOf(int turn, string id) => id == TurnIdOf(turn, isForAd: false) || id == TurnIdOf(turn, isForAd: true);

    /// <summary>Id of a turn in messages. Turns count from 1. For 0, returns "none", since the player hasn't taken a turn yet.</summary>
    static string TurnIdOf(int turn, bool isForAd)
    {
        if (turn <= 0)
            return "none";
        var prefix = isForAd ? kAdTurnPrefix : kTurnPrefix;
        return prefix + turn.ToString(CultureInfo.InvariantCulture);
    }

    static Reward Describe(WheelPiece piece) => new() { ItemId = piece.Id, Quantity = piece.Qt, Rarity = RarityOf(piece.Rarity) };

    /// <summary>Converts a rarity for messages, which have fewer of them.</summary>
    static Rarity RarityOf(string rarity) => rarity switch
    {
        "rare" => Rarity.Rare,
        "epic" => Rarity.Epic,
        "legendary" or "iconic" => Rarity.Legendary,
        "free" => Rarity.Free,
        _ => Rarity.Common,
    };
}
