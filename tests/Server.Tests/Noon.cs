namespace Server.Tests;

/// <summary>
/// Clock for the servers and played games of tests. Whenever the tests start, it shows noon of 1 January 2026, so that midnight comes only when a test
/// wants it to.
/// </summary>
sealed class Noon : TimeProvider
{
    static readonly TimeSpan sOffset = new DateTimeOffset(2026, 1, 1, 12, 0, 0, TimeSpan.Zero) - DateTimeOffset.UtcNow;

    public static Noon Machine { get; } = new();

    public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + sOffset;
}
