namespace Server;

/// <summary>Counts how often somebody has tried something within a time span, for example a wrong room code.</summary>
public sealed class Attempts(int most, TimeSpan span)
{
    const int kMinCleanupThreshold = 1000;

    readonly Lock mGate = new();
    readonly Dictionary<string, (DateTimeOffset Since, int Count)> mTried = [];
    int mCleanupThreshold = kMinCleanupThreshold;

    /// <summary>Whether somebody has used up all attempts of the current time span.</summary>
    public bool IsSpent(string who, DateTimeOffset now)
    {
        lock (mGate) return mTried.TryGetValue(who, out var tried) && now - tried.Since < span && tried.Count >= most;
    }

    public void Count(string who, DateTimeOffset now)
    {
        lock (mGate)
        {
            if (mTried.Count > mCleanupThreshold) RemoveExpired(now);
            bool isRecent = mTried.TryGetValue(who, out var tried) && now - tried.Since < span;
            mTried[who] = isRecent ? (tried.Since, tried.Count + 1) : (now, 1);
        }
    }

    /// <summary>Removes expired entries, and delays the next cleanup until there are at least twice as many.</summary>
    void RemoveExpired(DateTimeOffset now)
    {
        foreach (string old in mTried.Where(entry => now - entry.Value.Since >= span).Select(entry => entry.Key).ToList()) mTried.Remove(old);
        mCleanupThreshold = Math.Max(kMinCleanupThreshold, 2 * mTried.Count);
    }
}
