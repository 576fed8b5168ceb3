namespace Server.Rooms;

/// <summary>So much in a second, and a reserve for what comes at once.</summary>
public sealed class Allowance(double perSecond, double reserve)
{
    double mUsed;
    DateTimeOffset mAt;

    /// <param name="heldBack">Seconds that a bad line has just brought together; they count as if each had come in its time.</param>
    public bool Takes(double amount, DateTimeOffset now, double heldBack = 0)
    {
        mUsed = Math.Max(-heldBack * perSecond, mUsed - (now - mAt).TotalSeconds * perSecond);
        mAt = now;
        if (mUsed + amount > reserve) return false;
        mUsed += amount;
        return true;
    }
}
