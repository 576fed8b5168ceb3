namespace Server.Rooms;

/// <summary>
/// Measures gaps in what a connection delivers, to tell how late the messages after a gap may be. They arrive together, but were sent one after the other.
/// </summary>
public sealed class ConnectionGaps
{
    /// <summary>Time after a gap during which messages count as delayed by it.</summary>
    static readonly TimeSpan sBurst = TimeSpan.FromSeconds(1);

    DateTimeOffset mHeardAt, mGapEndedAt;
    TimeSpan mGap;

    public void Heard(DateTimeOffset now)
    {
        TimeSpan silence = now - mHeardAt;
        if (now - mGapEndedAt > sBurst || silence > mGap)
        {
            mGap = silence;
            mGapEndedAt = now;
        }
        mHeardAt = now;
    }

    /// <summary>How long the connection may have delayed the messages that arrive now.</summary>
    public TimeSpan DelayAt(DateTimeOffset now) => now - mGapEndedAt <= sBurst ? mGap : TimeSpan.Zero;
}
