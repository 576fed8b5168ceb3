using Api;

namespace Server;

/// <summary>The calendar of daily rewards. An open day waits until the player claims it. The next one opens at midnight after that.</summary>
public sealed class LoginCalendar(CalendarRules rules, Grants grants, AdRules ads)
{
    const string kDoubling = "double_daily";

    /// <summary>Number of days in the current round and the next one. Clients need both rounds, since they show the next week beside a completed one.</summary>
    int DaysShown => rules.Days.Count * 2;

    /// <summary>Seconds from the opening of one day to that of the next.</summary>
    int DayLength => rules.OpenFor;

    /// <summary>The days of the current round and the next one. The client numbers them by their position in this list.</summary>
    public IEnumerable<CalendarRewardStatus> Days(GameRecord game, long now)
    {
        var progress = BringUpToDate(game, now);
        return Enumerable.Range(0, DaysShown).Select(day => new CalendarRewardStatus
        {
            Rewards = { PlayerMessages.Reward(RewardOf(day)) },
            Token = IdOf(progress, day),
            Claimed = day < progress.Claimed,
            IsAvailable = day == progress.Claimed && progress.NextOpens <= now,
            AvailableFrom = OpeningOf(progress, day, now),
            // Despite its name, clients take this for the whole length of the day, and add it to the opening time.
            TimeRemaining = DayLength,
            EscrowId = DoublingOf(game, progress, day, now),
        });
    }

    /// <summary>Id under which a video ad can double the day's reward once it is claimed; empty if none can.</summary>
    string DoublingOf(GameRecord game, CalendarProgress progress, int day, long now)
    {
        var id = IdOf(progress, day);
        if (IsHeldForDoubling(game, id))
            return id;
        var isNextToClaim = day == progress.Claimed;
        return isNextToClaim && IsDoublingOffered(game, day, now) ? id : "";
    }

    public ErrorCode Claim(GameRecord game, string token, long now, Grant grant)
    {
        var progress = BringUpToDate(game, now);
        var day = Enumerable.Range(0, DaysShown).FirstOrDefault(day => IdOf(progress, day) == token, -1);
        if (day < 0)
            return ErrorCode.CalenderRewardInvalidToken;
        if (day < progress.Claimed)
            return ErrorCode.CalenderRewardAlreadyCliamed;
        if (day > progress.Claimed || progress.NextOpens > now)
            return ErrorCode.CalenderRewardNotAvailable;
        grants.Give(game, [RewardOf(day)], now, grant);
        if (IsDoublingOffered(game, day, now))
            game.Held.Add(new HeldReward
            {
                Id = token,
                For = HeldFor.Calendar,
                Subject = kDoubling,
                Goods = [RewardOf(day)],
                Expires = now + ads.ExpireAfter,
            });
        progress.Claimed++;
        progress.NextOpens = Seasons.MidnightAfter(now);
        return ErrorCode.Success;
    }

    /// <summary>Begins a new round if its first day has opened, and returns the player's progress in the calendar.</summary>
    CalendarProgress BringUpToDate(GameRecord game, long now)
    {
        var progress = game.Calendar;
        // If the date was set back, the next day must still open tomorrow at the latest.
        progress.NextOpens = Math.Min(progress.NextOpens, Seasons.MidnightAfter(now));
        if (progress.Claimed == rules.Days.Count && progress.NextOpens <= now)
        {
            progress.Round++;
            progress.Claimed = 0;
        }
        return progress;
    }

    Goods RewardOf(int day) => rules.Days[day % rules.Days.Count];

    /// <summary>When the day opens, in Unix seconds; 0 if it is claimed already.</summary>
    long OpeningOf(CalendarProgress progress, int day, long now)
    {
        if (day < progress.Claimed)
            return 0;
        if (day == progress.Claimed)
            return progress.NextOpens;
        // The next day to claim may have been open for several days. It can be claimed today at the earliest, and the others follow one by one.
        long nextClaim = Math.Max(progress.NextOpens, Seasons.MidnightBefore(now));
        int daysLater = day - progress.Claimed;
        return nextClaim + (long)daysLater * DayLength;
    }

    /// <summary>Whether a video ad could double the day's reward if the player claimed it now.</summary>
    bool IsDoublingOffered(GameRecord game, int day, long now) =>
        rules.Doubling.Contains(RewardOf(day).Id) && DailyCounts.Of(game, now)[kDoubling] < ads.PerDay[kDoubling];

    /// <summary>Whether the day's reward was claimed and can still be doubled.</summary>
    static bool IsHeldForDoubling(GameRecord game, string id) => game.Held.Exists(held => held.Id == id);

    static string IdOf(CalendarProgress progress, int day) => $"day-{progress.Round}-{day}";
}
