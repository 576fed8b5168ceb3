namespace Server;

/// <summary>Today's counts of what a player can do only a limited number of times per day, such as watching a video ad or turning the wheel.</summary>
public sealed class DailyCounts
{
    public long Day { get; init; }
    public Dictionary<string, int> Counts { get; init; } = [];

    /// <summary>Returns the player's counts of today. On a new day, they begin at 0 again.</summary>
    public static DailyCounts Of(GameRecord game, long now)
    {
        if (game.Today.Day != Seasons.MidnightBefore(now))
            game.Today = new DailyCounts { Day = Seasons.MidnightBefore(now) };
        return game.Today;
    }

    public int this[string what] => Counts.GetValueOrDefault(what);

    public void Increment(string what) => Counts[what] = this[what] + 1;
}
