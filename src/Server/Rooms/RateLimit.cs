namespace Server.Rooms;

/// <summary>Allows a limited number of actions within a span of time.</summary>
public sealed class RateLimit
{
    readonly Queue<DateTimeOffset> mTimes = new();

    /// <summary>Whether another action is allowed now. If so, it is counted.</summary>
    public bool Allows(DateTimeOffset now, int most, double seconds)
    {
        while (mTimes.TryPeek(out DateTimeOffset oldest) && (now - oldest).TotalSeconds > seconds) mTimes.Dequeue();
        if (mTimes.Count >= most) return false;
        mTimes.Enqueue(now);
        return true;
    }
}
