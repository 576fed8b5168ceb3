namespace Server.Rooms;

/// <summary>Limits a rate, but allows short bursts up to a reserve.</summary>
public sealed class Allowance(double perSecond, double reserve)
{
    double mUsed;
    DateTimeOffset mUpdatedAt;

    /// <summary>Uses up this amount if there is so much left; otherwise returns false and uses up nothing.</summary>
    public bool Takes(double amount, DateTimeOffset now)
    {
        mUsed = Math.Max(0, mUsed - (now - mUpdatedAt).TotalSeconds * perSecond);
        mUpdatedAt = now;
        if (mUsed + amount > reserve) return false;
        mUsed += amount;
        return true;
    }
}
