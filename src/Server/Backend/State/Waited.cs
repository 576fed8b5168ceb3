namespace Server;

/// <summary>A wait that is over. Was it so by a date that was ahead, some of it is still to come, and the next one takes so much longer.</summary>
public sealed record Waited(string For, long Until, long Seconds)
{
    const int kKept = 12;

    public static void End(GameRecord game, string what, long until, long seconds)
    {
        if (seconds <= 0)
            return;
        game.Waited.Add(new Waited(what, until, seconds));
        if (game.Waited.FindAll(wait => wait.For == what) is var alike && alike.Count > kKept)
            game.Waited.Remove(alike[0]);
    }

    /// <summary>Seconds that nobody has waited yet.</summary>
    public static long StillToCome(GameRecord game, string what, long now) =>
        game.Waited.Where(wait => wait.For == what && wait.Until > now).Sum(wait => Math.Min(wait.Seconds, wait.Until - now));

    /// <summary>They are part of another wait from now on.</summary>
    public static long TakeStillToCome(GameRecord game, string what, long now)
    {
        var seconds = StillToCome(game, what, now);
        game.Waited.RemoveAll(wait => wait.For == what && wait.Until > now);
        return seconds;
    }
}
