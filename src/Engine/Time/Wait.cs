namespace Engine;

/// <summary>Creates objects for which a routine can wait: <c>yield return Wait.Seconds(2)</c>.</summary>
public static class Wait
{
    internal sealed record GameTime(float Seconds);
    internal sealed record AppTime(float Seconds);
    internal sealed record Test(Func<bool> IsTrue);

    /// <summary>Lets a routine wait in game time, which can stand still.</summary>
    public static object Seconds(float seconds) => new GameTime(seconds);

    /// <summary>Lets a routine wait in app time, which never stands still.</summary>
    public static object AppSeconds(float seconds) => new AppTime(seconds);
    public static object Until(Func<bool> test) => new Test(test);
    public static object FrameEnd { get; } = new();
}
