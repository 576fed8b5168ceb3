namespace Server;

/// <summary>Counts what each one tries in a span of time, so that nobody can guess for ever.</summary>
public sealed class Attempts(int most, TimeSpan span)
{
    const int kTidyAbove = 1000;

    readonly Lock mGate = new();
    readonly Dictionary<string, (DateTimeOffset Since, int Count)> mTried = [];
    int mTidyAbove = kTidyAbove;

    public bool IsSpent(string who, DateTimeOffset now)
    {
        lock (mGate) return mTried.TryGetValue(who, out var tried) && now - tried.Since < span && tried.Count >= most;
    }

    public void Count(string who, DateTimeOffset now)
    {
        lock (mGate)
        {
            if (mTried.Count > mTidyAbove) Tidy(now);
            bool isOn = mTried.TryGetValue(who, out var tried) && now - tried.Since < span;
            mTried[who] = isOn ? (tried.Since, tried.Count + 1) : (now, 1);
        }
    }

    /// <summary>When all of many are recent it would find nothing: it looks again when they have doubled.</summary>
    void Tidy(DateTimeOffset now)
    {
        foreach (string old in mTried.Where(entry => now - entry.Value.Since >= span).Select(entry => entry.Key).ToList()) mTried.Remove(old);
        mTidyAbove = Math.Max(kTidyAbove, 2 * mTried.Count);
    }
}
