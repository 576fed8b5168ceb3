namespace Quorrels;

/// <summary>The computer's clock, but with another date.</summary>
/// <param name="start">The date and time that it shows at first, in UTC.</param>
sealed class MovedClock(DateTime start) : TimeProvider
{
    readonly TimeSpan mOffset = start - DateTime.UtcNow;

    public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + mOffset;
}
