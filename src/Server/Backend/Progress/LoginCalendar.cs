using Api;

namespace Server;

/// <summary>The calendar of daily presents. An open day waits for its player; the next one opens on the day after.</summary>
public sealed class LoginCalendar(CalendarRules rules, Grants grants, AdRules ads)
{
    const string kDoubling = "double_daily";

    /// <summary>The next round is shown as well, so that the last week has one to follow.</summary>
    int DaysShown => rules.Days.Count * 2;

    /// <summary>The client counts days by their place in the list.</summary>
    public IEnumerable<CalendarRewardStatus> Days(GameRecord game, long now)
    {
        var progress = Current(game, now);
        return Enumerable.Range(0, DaysShown).Select(day => new CalendarRewardStatus
        {
            Rewards = { PlayerMessages.Reward(PresentOf(day)) },
            Token = IdOf(progress, day),
            Claimed = day < progress.Claimed,
            IsAvailable = day == progress.Claimed && progress.NextOpens <= now,
            AvailableFrom = OpeningOf(progress, day, now),
            TimeRemaining = rules.OpenFor,
            EscrowId = IsHeld(game, IdOf(progress, day)) || (day == progress.Claimed && CanDouble(game, day, now)) ? IdOf(progress, day) : "",
        });
    }

    public ErrorCode Claim(GameRecord game, string token, long now, Grant grant)
    {
        var progress = Current(game, now);
        var day = Enumerable.Range(0, DaysShown).FirstOrDefault(day => IdOf(progress, day) == token, -1);
        if (day < 0)
            return ErrorCode.CalenderRewardInvalidToken;
        if (day < progress.Claimed)
            return ErrorCode.CalenderRewardAlreadyCliamed;
        if (day > progress.Claimed || progress.NextOpens > now)
            return ErrorCode.CalenderRewardNotAvailable;
        grants.Give(game, [PresentOf(day)], now, grant);
        if (CanDouble(game, day, now))
            game.Held.Add(new HeldReward
            {
                Id = token,
                For = HeldFor.Calendar,
                Subject = kDoubling,
                Goods = [PresentOf(day)],
                Expires = now + ads.ExpireAfter,
            });
        progress.Claimed++;
        progress.NextOpens = Seasons.MidnightAfter(now);
        return ErrorCode.Success;
    }

    /// <summary>A new round begins when its first day opens.</summary>
    CalendarProgress Current(GameRecord game, long now)
    {
        var progress = game.Calendar;
        // A date that was put back must not keep the next day closed for longer than until tomorrow.
        progress.NextOpens = Math.Min(progress.NextOpens, Seasons.MidnightAfter(now));
        if (progress.Claimed == rules.Days.Count && progress.NextOpens <= now)
        {
            progress.Round++;
            progress.Claimed = 0;
        }
        return progress;
    }

    Goods PresentOf(int day) => rules.Days[day % rules.Days.Count];

    long OpeningOf(CalendarProgress progress, int day, long now)
    {
        if (day <= progress.Claimed)
            return day == progress.Claimed ? progress.NextOpens : 0;
        return Math.Max(progress.NextOpens, Seasons.MidnightBefore(now)) + (long)(day - progress.Claimed) * rules.OpenFor;
    }

    bool CanDouble(GameRecord game, int day, long now) =>
        rules.Doubling.Contains(PresentOf(day).Id) && DailyCounts.Of(game, now)[kDoubling] < ads.PerDay[kDoubling];

    /// <summary>Taken, but not yet doubled.</summary>
    static bool IsHeld(GameRecord game, string id) => game.Held.Exists(held => held.Id == id);

    static string IdOf(CalendarProgress progress, int day) => $"day-{progress.Round}-{day}";
}
