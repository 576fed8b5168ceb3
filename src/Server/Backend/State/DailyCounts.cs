namespace Server;

/// <summary>How often things that are limited a day were done on one.</summary>
public sealed class DailyCounts
{
    /// <summary>So many other days a player's record remembers.</summary>
    const int kKept = 7;

    public long Day { get; init; }

    /// <summary>The one that it goes on with, because the date was put back on that; else 0.</summary>
    public long Begun { get; init; }

    public Dictionary<string, int> Counts { get; init; } = [];

    /// <summary>Its daily tasks, put aside when another day came.</summary>
    public Dictionary<string, TaskProgress> Tasks { get; init; } = [];

    public static DailyCounts Of(GameRecord game, long now)
    {
        if (game.Today.Day != Seasons.MidnightBefore(now))
            Turn(game, Seasons.MidnightBefore(now));
        return game.Today;
    }

    public int this[string what] => Counts.GetValueOrDefault(what);

    public void Count(string what) => Counts[what] = this[what] + 1;

    static void Turn(GameRecord game, long day)
    {
        var last = game.Today;
        game.Turns++;
        foreach (var (id, task) in game.Tasks.Where(task => task.Value.Expires == Seasons.MidnightAfter(last.Day)))
            last.Tasks[id] = task;
        if (last.Day > 0)
            game.OtherDays.Add(last);
        game.Today = Find(game, last, day);
        foreach (var (id, task) in game.Today.Tasks)
            game.Tasks[id] = task with { Expires = Seasons.MidnightAfter(day) };
        game.Today.Tasks.Clear();
        if (game.OtherDays.Count > kKept)
            game.OtherDays.RemoveAt(0);
    }

    /// <summary>
    /// A day that comes again after a wrong date goes on. One that was lived too early, by a date that was ahead, counts in place of the next new one:
    /// nobody is shut out until it comes, and nobody gets more days than there are.
    /// </summary>
    static DailyCounts Find(GameRecord game, DailyCounts last, long day)
    {
        var others = game.OtherDays;
        var known = others.Find(other => other.Day == day);
        if (known is null && day < last.Day)
            return last.As(day, last.Begun > 0 ? last.Begun : last.Day);
        if (known is null && last.Begun > 0)
            others.RemoveAll(other => other.Day == last.Begun);
        known ??= others.FindLast(other => other.Day > day);
        if (known is null)
            return new DailyCounts { Day = day };
        others.Remove(known);
        return known.As(day, 0);
    }

    DailyCounts As(long day, long begun) => new() { Day = day, Begun = begun, Counts = new(Counts), Tasks = new(Tasks) };
}
