namespace Engine;

/// <summary>Creates objects for which a routine can wait: <c>yield return Wait.Seconds(2)</c>.</summary>
public static class Wait
{
    internal sealed record GameTime(float Seconds);
    internal sealed record AppTime(float Seconds);
    internal sealed record Test(Func<bool> IsTrue);

    public static object Seconds(float game) => new GameTime(game);
    public static object AppSeconds(float app) => new AppTime(app);
    public static object Until(Func<bool> test) => new Test(test);
    public static object FrameEnd { get; } = new();
}
