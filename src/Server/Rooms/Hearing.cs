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

    /// <summary>For how long the line may have held back what it brings now.</summary>
    public TimeSpan HeldBack(DateTimeOffset now) => now - mBrokenAt <= sAtOnce ? mSilence : TimeSpan.Zero;
}
