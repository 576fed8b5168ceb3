namespace Server.Tests;

/// <summary>Clock for the servers and played games of tests. It starts at noon of 1 January 2026, so that the tests don't run into midnight.</summary>
sealed class Noon : TimeProvider
{
    static readonly TimeSpan sOffset = new DateTimeOffset(2026, 1, 1, 12, 0, 0, TimeSpan.Zero) - DateTimeOffset.UtcNow;

    public static Noon Machine { get; } = new();

    public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + sOffset;
}
