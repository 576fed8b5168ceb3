namespace Server.Rooms;

/// <summary>How much one connection may send: so much a second, and a reserve for when a bad line delivers many seconds at once.</summary>
public sealed class Allowance(double perSecond, double reserve)
{
    double mUsed;
    DateTimeOffset mAt;

    public bool Takes(double amount, DateTimeOffset now)
    {
        mUsed = Math.Max(0, mUsed - (now - mAt).TotalSeconds * perSecond) + amount;
        mAt = now;
        return mUsed <= reserve;
    }
}
