namespace Server;

/// <summary>Counts the attempts of each caller within a time span, so that nobody can go on guessing for ever.</summary>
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

    /// <summary>
    /// Removes expired entries. The next cleanup waits until the number of entries has doubled, since it may find nothing to remove.
    /// </summary>
    void RemoveExpired(DateTimeOffset now)
    {
        foreach (string old in mTried.Where(entry => now - entry.Value.Since >= span).Select(entry => entry.Key).ToList()) mTried.Remove(old);
        mCleanupThreshold = Math.Max(kMinCleanupThreshold, 2 * mTried.Count);
    }
}
