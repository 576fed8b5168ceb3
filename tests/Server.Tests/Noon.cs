namespace Server.Tests;

/// <summary>The clock of the tests' servers. It was noon when the tests began, always of the same day: midnight comes only when a test says so.</summary>
sealed class Noon : TimeProvider
{
    static readonly TimeSpan sAhead = new DateTimeOffset(2026, 1, 1, 12, 0, 0, TimeSpan.Zero) - DateTimeOffset.UtcNow;

    public static Noon Machine { get; } = new();

    public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + sAhead;
}
