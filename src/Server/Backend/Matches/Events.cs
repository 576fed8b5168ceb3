using System.Text.Json.Nodes;
using Api;

namespace Server;

/// <summary>When each event runs, and who may enter it.</summary>
public sealed class Events(EventRules rules, Seasons seasons)
{
    const int kNoEnd = -1;

    public EventRules Rules { get; } = rules;

    /// <summary>
    /// All events in the order in which clients list them: open ones that will end, future ones, those that are always open, and past ones.
    /// </summary>
    public IEnumerable<GameEvent> InOrder(long now) =>
        Rules.Events.OrderBy(entry => SortGroupOf(entry, now)).ThenBy(entry => SortTimeOf(entry, now));

    public GameEvent? Find(string id) => Rules.Events.FirstOrDefault(entry => entry.Id == id);

    public bool IsRunning(GameEvent entry, long now) => IsOn(Latest(entry, now), now);

    /// <summary>
    /// Whether the player may enter a room of this event. They must be able to pay the fee and, for some events, have signed up. Before the event begins,
    /// only testers and players who have been approved early may enter.
    /// </summary>
    public Admission Admit(Account account, GameRecord game, string eventId, long now)
    {
        // Rooms that belong to no event are open to everybody.
        if (Find(eventId) is not { } entry)
            return Admission.Welcome;
        var run = Shown(entry, now);
        var mayEnterEarly = account.IsTester || game.Approved.Contains(NameOf(entry.Eligibility.Id, run));
        var isOpen = IsRunning(entry, now) || (now < run.Start && mayEnterEarly);
        if (!isOpen || !HasSignedUpIfNeeded(game, entry, now))
            return Admission.Closed;
        return entry.Fee is { } fee && game.Coins(fee.Currency) < fee.Amount ? Admission.NoTicket : Admission.Welcome;
    }

    /// <summary>The current run of the event or, if there is none, the last one. An event that doesn't repeat has only one run.</summary>
    public Season Latest(GameEvent entry, long now) =>
        entry.Every is { } daysBetweenStarts ? LatestRepeat(entry, daysBetweenStarts, now) : OnlyRun(entry, now);

    Season LatestRepeat(GameEvent entry, int daysBetweenStarts, long now)
    {
        var sinceFirstStart = now - NumberedRun(entry, number: 1).Start;
        var interval = (double)daysBetweenStarts * Seasons.kDay;
        // Dates before run 1 belong to the runs 0, -1 and so on. So a negative number must be rounded down too, while a division of integers would round it up.
        var runsBefore = Math.Floor(sinceFirstStart / interval);
        return NumberedRun(entry, (int)runsBefore + 1);
    }

    Season OnlyRun(GameEvent entry, long now)
    {
        // An event that is always open must be open even if the date is before the server's first day.
        var dayZero = Math.Min(seasons.FirstDay, Seasons.MidnightBefore(now));
        var start = dayZero + (long)entry.StartDay * Seasons.kDay;
        var end = entry.EndDay is { } endDay ? dayZero + (long)endDay * Seasons.kDay : kNoEnd;
        return new(Number: 1, start, end);
    }

    /// <summary>The run that players see. After its end, a run is still shown for some days, and then the next one is announced.</summary>
    public Season Shown(GameEvent entry, long now)
    {
        var run = Latest(entry, now);
        var isNextAnnounced = entry.Every is not null && now >= run.End + (long)Rules.OverFor * Seasons.kDay;
        return isNextAnnounced ? NumberedRun(entry, run.Number + 1) : run;
    }

    /// <summary>The event and run to which a leaderboard belongs; null if there is none. Only the last two runs have a leaderboard.</summary>
    public (GameEvent Event, Season Run)? RunOf(string board, long now)
    {
        foreach (var entry in Rules.Events)
        {
            if (entry.RunOfBoard(board) is not { } number)
                continue;
            var latest = Latest(entry, now);
            if (number != latest.Number && number != latest.Number - 1)
                continue;
            // An event that doesn't repeat has only one run.
            var run = entry.Every is null ? latest : NumberedRun(entry, number);
            return (entry, run);
        }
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

    public static bool IsOver(Season run, long now) => run.End != kNoEnd && now >= run.End;

    /// <summary>The name under which everything that belongs to one run of an event is stored, such as a prize or a sign-up.</summary>
    public static string NameOf(string id, Season run) => FormattableString.Invariant($"{id}#{run.Number}");

    /// <summary>Time by which events are sorted: when the run begins or, if it has begun, when it ends; 0 for events that are always open.</summary>
    long SortTimeOf(GameEvent entry, long now)
    {
        if (!entry.IsTimed)
            return 0;
        var run = Shown(entry, now);
        return run.Start > now ? run.Start : run.End;
    }

    static bool IsOn(Season run, long now) => run.Start <= now && !IsOver(run, now);

    /// <summary>Whether the event is open to everybody, or the player has signed up for it.</summary>
    bool HasSignedUpIfNeeded(GameRecord game, GameEvent entry, long now)
    {
        var isOpenToEverybody = (EventEligibilityType)entry.Eligibility.Type == EventEligibilityType.None;
        return isOpenToEverybody || game.SignUps.ContainsKey(NameOf(entry.Eligibility.Id, Shown(entry, now)));
    }

    /// <summary>Group in the list: 0 for open events that will end, 1 for future ones, 2 for those that are always open, 3 for past ones.</summary>
    int SortGroupOf(GameEvent entry, long now)
    {
        if (!entry.IsTimed)
            return 2;
        var run = Shown(entry, now);
        if (IsOn(run, now))
            return 0;
        return IsOver(run, now) ? 3 : 1;
    }

    /// <summary>A run of an event that repeats. The first one has the number 1.</summary>
    Season NumberedRun(GameEvent entry, int number)
    {
        var startDay = entry.StartDay + (number - 1L) * entry.Every!.Value;
        long daysOpen = entry.EndDay!.Value - entry.StartDay;
        var start = seasons.FirstDay + startDay * Seasons.kDay;
        return new(number, start, start + daysOpen * Seasons.kDay);
    }

    static string LookOf(GameEvent entry, JsonObject? winner)
    {
        JsonObject look = JsonObject.Create(entry.Data)!;
        if (winner is not null) look["rew_winners"] = winner;
        return look.ToJsonString();
    }
}
