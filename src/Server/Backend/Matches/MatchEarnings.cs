using Protocol;
using Protocol.Rooms;

namespace Server;

/// <summary>Calculates what a match pays, from what the room has reported.</summary>
public sealed class MatchEarnings(RewardRules rules, EventStakes events)
{
    /// <summary>Statistics that show whether a player has taken part in the fight: damage dealt and revives. One of them is enough.</summary>
    static readonly string[] sFightStatistics = [MatchStats.DAMAGE_DEALT, MatchStats.REVIVES];

    /// <summary>The rewards by the category under which the result screen shows them.</summary>
    public Dictionary<string, List<Goods>> Of(GameRecord game, MatchOutcome match)
    {
        var earnings = new Dictionary<string, List<Goods>>();
        if (match.Quit || PayFor(match) is not { } pay)
            return earnings;

        var forPlace = PayForPlace(pay, match);
        var share = ShareOf(pay, match);
        var gold = ForTimePlayed(forPlace?.Gold ?? ForResult(pay.Gold, match));
        var xp = ForTimePlayed(forPlace?.Xp ?? ForResult(pay.Xp, match));
        var points = ForTimePlayed(forPlace?.Points ?? ForResult(pay.Points, match));
        // The main part of the pay, which a row of the table sets for each result or place.
        Add(earnings, "row", Gold(game, gold), xp, points);
        AddExtra("perKill", pay.PerKill, Count(MatchStats.KILLS));
        AddExtra("perAssist", pay.PerAssist, Count(MatchStats.ASSISTS));
        AddExtra("perTask", pay.PerTask, Count(MatchStats.TASKS));
        AddExtra("perRound", pay.PerRound, Count(MatchStats.ROUNDS));
        AddExtra("perMinuteAlive", pay.PerMinuteAlive, (int)(match.SecondsAlive / 60));
        AddExtra("alive", pay.Alive, Once(isDue: match.SecondsAlive >= match.Seconds));
        AddExtra("sabotageWin", pay.SabotageWin, Count(MatchStats.WON_BY_SABOTAGE));
        AddExtra("mvp", pay.Mvp, Once(match.IsMvp));
        return earnings;

        int ForTimePlayed(int fullPay) => (int)Math.Ceiling(fullPay * share);
        int Once(bool isDue) => isDue ? 1 : 0;

        int Count(string statistic) => match.Statistics.GetValueOrDefault(statistic);

        void AddExtra(string part, ExtraPay? extra, int count)
        {
            if (extra is null)
                return;
            var paid = Math.Min(count, extra.Most);
            if (paid > 0)
                Add(earnings, part, Gold(game, extra.Gold * paid), extra.Xp * paid, points: 0);
        }
    }

    /// <summary>The brains that the player earns. The tables call them IQ.</summary>
    public int Brains(MatchOutcome match) => match.Quit ? 0 : ForResult(PayFor(match)?.Iq, match);

    public bool BringsCrate(GameRecord game, MatchOutcome match)
    {
        if (match.Quit || PayFor(match) is not { } pay)
            return false;
        var hasCrates = pay.Crate.Count > 0 || pay.ByPlace.Count > 0;
        if (!hasCrates)
            return false;
        // The first matches bring a crate even if the player loses.
        if (IsAmongFirst(game, matches: rules.FirstMatches.CrateAlsoOnLoss))
            return true;
        if (PayForPlace(pay, match) is { } forPlace)
            return forPlace.Crate;
        return pay.Crate.GetValueOrDefault(Name(match.Result));
    }

    /// <summary>Trophies that the player wins or, if negative, loses. Leaving a match counts as a loss.</summary>
    public int Trophies(GameRecord game, MatchOutcome match)
    {
        if (!rules.TrophyModes.Contains(ModeOf(match)))
            return 0;
        var row = rules.TrophiesFrom(game.Statistic(PlayerStatistics.TROPHIES));
        var change = ResultForTrophies(match) switch
        {
            MatchResult.Win => row.Win,
            MatchResult.Draw => row.Draw,
            _ => row.Loss,
        };
        if (change >= 0)
            return change * events.TrophyFactorFor(match.Rules);
        var isProtected = game.Mods.Exists(mod => mod.Item == KnownItems.TrophyGuard);
        // Nobody loses more trophies than they have.
        return isProtected ? 0 : Math.Max(change, -game.Statistic(PlayerStatistics.TROPHIES));
    }

    public bool CanBeDoubled(string item) => rules.DoubleByClip.Items.Contains(item);

    /// <summary>Whether the match was too short to count. In some modes a player can be eliminated at once, and then the loss counts.</summary>
    public bool IsTooShort(MatchOutcome match)
    {
        if (match.Seconds >= rules.ShortestPaid)
            return false;
        var isPaidDefeat = match.Result == MatchResult.Loss && PayFor(match) is { PaysEarlyDefeat: true };
        return !isPaidDefeat;
    }

    MatchPay? PayFor(MatchOutcome match) => rules.Modes.TryGetValue(ModeOf(match), out var table) ? rules.Paid[table] : null;

    static string ModeOf(MatchOutcome match) => $"{(GameMode)match.Mode}";

    /// <summary>The result that counts for trophies. Leaving a match is a loss, and in a battle royale the place decides.</summary>
    MatchResult ResultForTrophies(MatchOutcome match)
    {
        if (match.Quit)
            return MatchResult.Loss;
        if (match.Place > 0 && PayFor(match) is { ByPlace.Count: > 0 } pay)
            return ResultOfPlace(Rank(pay, match));
        return match.Result;
    }

    MatchResult ResultOfPlace(int place)
    {
        if (place <= rules.RoyaleTrophiesByPlace.AsWinUpTo)
            return MatchResult.Win;
        return place <= rules.RoyaleTrophiesByPlace.AsDrawUpTo ? MatchResult.Draw : MatchResult.Loss;
    }

    /// <summary>The pay for the player's place; null in modes that don't pay by place. Players without a place get the pay for the last one.</summary>
    static PlacePay? PayForPlace(MatchPay pay, MatchOutcome match)
    {
        if (pay.ByPlace.Count == 0)
            return null;
        if (match.Place <= 0)
            return pay.ByPlace[^1];
        var rank = Rank(pay, match);
        return pay.ByPlace.FirstOrDefault(row => rank <= row.UpTo) ?? pay.ByPlace[^1];
    }

    /// <summary>
    /// The player's place. In a battle royale, it is converted to the number of places in the pay table: in a table for twelve, the second of four squads
    /// counts as fifth. Players who only hid there get the last place, unless they have won.
    /// </summary>
    static int Rank(MatchPay pay, MatchOutcome match)
    {
        bool isConverted = pay.OfPlaces != 0;
        if (!isConverted || match.Place <= 1) return match.Place;
        if (!sFightStatistics.Any(deed => match.Statistics.GetValueOrDefault(deed) > 0)) return pay.OfPlaces;
        // Only a battle royale reports how many places there were.
        if (match.Places < 2) return match.Place;
        double placesBehindFirst = (match.Place - 1) * (pay.OfPlaces - 1.0) / (match.Places - 1);
        return 1 + (int)Math.Round(placesBehindFirst);
    }

    /// <summary>
    /// Share of the full pay that the player gets for the time played; always 1 for a win. Where an early defeat pays, the time after it doesn't count,
    /// since players may watch for as long as they like.
    /// </summary>
    static double ShareOf(MatchPay pay, MatchOutcome match)
    {
        var played = pay.PaysEarlyDefeat ? match.SecondsAlive : match.Seconds;
        var isPaidInFull = match.Result == MatchResult.Win || played >= pay.InFullAfter;
        return isPaidInFull ? 1 : played / pay.InFullAfter;
    }

    static int ForResult(IReadOnlyDictionary<string, int>? byResult, MatchOutcome match) => byResult?.GetValueOrDefault(Name(match.Result)) ?? 0;

    static string Name(MatchResult result) => result.ToString().ToLowerInvariant();

    /// <summary>The gold that the player gets for an amount in the tables. In their first matches they get more.</summary>
    int Gold(GameRecord game, int amount)
    {
        var isNewcomer = IsAmongFirst(game, rules.FirstMatches.GoldTimesFor);
        return isNewcomer ? (int)Math.Round(amount * rules.FirstMatches.GoldTimes) : amount;
    }

    /// <summary>Whether this match, which is already counted, is one of the player's first <paramref name="matches"/>.</summary>
    static bool IsAmongFirst(GameRecord game, int matches) => game.Statistic(PlayerStatistics.MATCHES) <= matches;

    void Add(Dictionary<string, List<Goods>> earnings, string part, int gold, int xp, int points)
    {
        var category = rules.Categories[part];
        if (!earnings.TryGetValue(category, out var goods))
        {
            goods = [];
            earnings[category] = goods;
        }
        foreach (var (item, amount) in new[] { (Grants.kGold, gold), ("xp", xp), (Grants.kPassPoints, points) })
            if (amount > 0)
                goods.Add(new Goods(item, amount));
    }
}
