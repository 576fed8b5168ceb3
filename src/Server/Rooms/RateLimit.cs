namespace Server.Rooms;

/// <summary>Allows a limited number of actions within a span of time.</summary>
public sealed class RateLimit
{
    readonly Queue<DateTimeOffset> mTimes = new();

    /// <summary>Counts another action if it is allowed now. Returns false if there were too many lately.</summary>
    public bool TryCount(DateTimeOffset now, int most, double seconds)
    {
        while (mTimes.TryPeek(out DateTimeOffset oldest) && (now - oldest).TotalSeconds > seconds) mTimes.Dequeue();
        if (mTimes.Count >= most) return false;
        mTimes.Enqueue(now);
        return true;
    }
}
