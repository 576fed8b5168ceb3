namespace Server.Rooms;

/// <summary>So much in a second, and a reserve for what comes at once.</summary>
public sealed class Allowance(double perSecond, double reserve)
{
    double mUsed;
    DateTimeOffset mAt;

    public bool Takes(double amount, DateTimeOffset now)
    {
        mUsed = Math.Max(0, mUsed - (now - mAt).TotalSeconds * perSecond);
        mAt = now;
        if (mUsed + amount > reserve) return false;
        mUsed += amount;
        return true;
    }
}
