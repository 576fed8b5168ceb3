using System.Text.Json.Nodes;
using Api;

namespace Server;

/// <summary>When each event runs, and whom it lets in.</summary>
public sealed class Events(EventRules rules, Seasons seasons)
{
    const int kForEver = -1;

    public EventRules Rules { get; } = rules;

    /// <summary>
    /// The way to play comes first in the list: what runs for some days only, what will, what is always open, and last what is over.
    /// </summary>
    public IEnumerable<GameEvent> InOrder(long now) =>
        Rules.Events.OrderBy(entry => RankOf(entry, now)).ThenBy(entry => entry.IsTimed ? TurnOf(Shown(entry, now), now) : 0);

    public GameEvent? Find(string id) => Rules.Events.FirstOrDefault(entry => entry.Id == id);

    public bool IsRunning(GameEvent entry, long now) => IsOn(Latest(entry, now), now);

    /// <summary>Rooms ask this before they take somebody in. Testers, and who has done the event's checklist, see what is coming.</summary>
    public Admission Admit(Account account, GameRecord game, string eventId, long now)
    {
        if (Find(eventId) is not { } entry)
            return Admission.Welcome;
        var run = Shown(entry, now);
        var isOpen = IsRunning(entry, now) || (now < run.Start && (account.IsTester || game.Approved.Contains(NameOf(entry.Eligibility.Id, run))));
        if (!isOpen || !IsOnTheList(game, entry, now))
            return Admission.Closed;
        return entry.Fee is { } fee && game.Coins(fee.Currency) < fee.Amount ? Admission.NoTicket : Admission.Welcome;
    }

    /// <summary>The run that is on or was the last one; before the first ever, that.</summary>
    public Season Latest(GameEvent entry, long now)
    {
        if (entry.Every is { } days)
            return Run(entry, (int)Math.Floor((now - Run(entry, 1).Start) / (double)days / Seasons.kDay) + 1);
        // what is always open is so also by a date from before the first day
        var first = Math.Min(seasons.FirstDay, Seasons.MidnightBefore(now));
        return new(1, first + (long)entry.Days[0]!.Value * Seasons.kDay, entry.Days[1] is { } end ? first + (long)end * Seasons.kDay : kForEver);
    }

    /// <summary>The run that players are told of: one that is over stays for a while, then the next is announced.</summary>
    public Season Shown(GameEvent entry, long now)
    {
        var run = Latest(entry, now);
        return entry.Every is not null && now >= run.End + (long)Rules.OverFor * Seasons.kDay ? Run(entry, run.Number + 1) : run;
    }

    /// <summary>The event and run of a board; only the last two have one.</summary>
    public (GameEvent Event, Season Run)? RunOf(string board, long now)
    {
        foreach (var entry in Rules.Events)
            if (entry.RunOfBoard(board) is { } number && Latest(entry, now) is var latest && number <= latest.Number && number >= latest.Number - 1)
                return (entry, entry.Every is null ? latest : Run(entry, number));
        return null;
    }

    public EventEntry Describe(GameEvent entry, long now, JsonObject? winner = null)
    {
        var run = Shown(entry, now);
        return new()
        {
            Id = entry.Id,
            Type = entry.Type,
            Title = entry.Title,
            Description = new MultiLineText { Text = { entry.Description } },
            StartTime = run.Start,
            EndTime = run.End,
            TournamentId = entry.BoardOf(run),
            DataAsJson = LookOf(entry, winner),
            Eligibility = new EventEligibility
            {
                EventEligibilityType = (EventEligibilityType)entry.Eligibility.Type,
                EventEligibilityTypeId = entry.Eligibility.Id,
            },
        };
    }

    public static bool IsOver(Season run, long now) => run.End != kForEver && now >= run.End;

    /// <summary>Prize, sign-up and whatever else is new each time are kept under this name.</summary>
    public static string NameOf(string id, Season run) => FormattableString.Invariant($"{id}#{run.Number}");

    /// <summary>When it begins, or ends if it has begun.</summary>
    static long TurnOf(Season run, long now) => run.Start > now ? run.Start : run.End;

    static bool IsOn(Season run, long now) => run.Start <= now && !IsOver(run, now);

    /// <summary>Whoever signed up is let in when the event begins.</summary>
    bool IsOnTheList(GameRecord game, GameEvent entry, long now) =>
        entry.Eligibility.Type == 0 || game.SignUps.ContainsKey(NameOf(entry.Eligibility.Id, Shown(entry, now)));

    int RankOf(GameEvent entry, long now)
    {
        if (!entry.IsTimed) return 2;
        var run = Shown(entry, now);
        return IsOn(run, now) ? 0 : IsOver(run, now) ? 3 : 1;
    }

    Season Run(GameEvent entry, int number)
    {
        var start = seasons.FirstDay + (entry.Days[0]!.Value + (number - 1L) * entry.Every!.Value) * Seasons.kDay;
        return new(number, start, start + (long)(entry.Days[1]!.Value - entry.Days[0]!.Value) * Seasons.kDay);
    }

    static string LookOf(GameEvent entry, JsonObject? winner)
    {
        JsonObject look = JsonObject.Create(entry.Data)!;
        if (winner is not null) look["rew_winners"] = winner;
        return look.ToJsonString();
    }
}
