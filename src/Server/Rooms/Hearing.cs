namespace Server.Rooms;

/// <summary>Notices when a line has brought nothing for a while: what then comes at once was done one after the other.</summary>
public sealed class Hearing
{
    static readonly TimeSpan sAtOnce = TimeSpan.FromSeconds(1);

    DateTimeOffset mHeardAt, mBrokenAt;
    TimeSpan mSilence;

    public void Heard(DateTimeOffset now)
    {
        TimeSpan silence = now - mHeardAt;
        if (now - mBrokenAt > sAtOnce || silence > mSilence) (mSilence, mBrokenAt) = (silence, now);
        mHeardAt = now;
    }

    /// <summary>Seconds that the line has held back and brings now.</summary>
    public double HeldBack(DateTimeOffset now) => now - mBrokenAt <= sAtOnce ? Math.Min(mSilence.TotalSeconds, Protocol.LinkLimits.Silence.TotalSeconds) : 0;
}
