namespace Server.Rooms;

/// <summary>
/// Measures the gaps in which a connection delivers nothing. Messages that arrive right after a gap may have been sent at any time during it.
/// </summary>
public sealed class ConnectionGaps
{
    /// <summary>Time after a gap during which messages count as delayed by it.</summary>
    static readonly TimeSpan sBurst = TimeSpan.FromSeconds(1);

    DateTimeOffset mLastMessageAt, mGapEndedAt;
    TimeSpan mGap;

    public void MessageReceived(DateTimeOffset now)
    {
        // Before the first message, the silence counts as endless, so all messages within a second of the first one count as delayed, too.
        TimeSpan silence = now - mLastMessageAt;
        // The short pauses between the messages of a burst don't replace the gap before it.
        if (!IsInBurst(now) || silence > mGap)
        {
            mGap = silence;
            mGapEndedAt = now;
        }
        mLastMessageAt = now;
    }

    /// <summary>How long the connection may have delayed the messages that arrive now.</summary>
    public TimeSpan DelayAt(DateTimeOffset now) => IsInBurst(now) ? mGap : TimeSpan.Zero;

    bool IsInBurst(DateTimeOffset now) => now - mGapEndedAt <= sBurst;
}
