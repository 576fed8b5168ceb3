namespace Server.Rooms;

/// <summary>
/// Time budget of one player for one kind of action in a match, such as walking. It refills as time passes, up to a limit. Actions that a bad
/// connection delivers late may exceed it.
/// </summary>
/// <param name="line">Limits for the seconds beyond the budget: `Pause` for those not made up for yet, and `Match` for all in the match.</param>
/// <param name="most">Size of a full budget, in seconds.</param>
public sealed class TimeBudget(LobbyRules.LineRules line, double most)
{
    double mSpent;

    /// <summary>Seconds granted beyond the budget: those not made up for yet, and all in this match.</summary>
    double mExcess, mExcessInMatch;
    DateTimeOffset mUpdatedAt;

    double InHand => most - mSpent;

    /// <summary>Seconds that can still be granted beyond the budget.</summary>
    double Forgivable => Math.Min(line.Pause - mExcess, line.Match - mExcessInMatch);

    /// <summary>Whether that many seconds can be granted now, from the budget or beyond it.</summary>
    public bool Has(double seconds, DateTimeOffset now)
    {
        Refill(now);
        return seconds <= InHand + Forgivable;
    }

    /// <summary>Refills the budget for the time since the last call.</summary>
    void Refill(DateTimeOffset now)
    {
        // A client's clock may run a little faster than the server's.
        double refilled = (now - mUpdatedAt).TotalSeconds * line.Haste;
        double spent = mSpent - refilled;
        mUpdatedAt = now;
        mSpent = Math.Max(0, spent);
        // Once the budget is full, further time makes up for the seconds that were granted beyond it.
        double unused = Math.Max(0, -spent);
        mExcess = Math.Max(0, mExcess - unused);
    }

    /// <summary>Spends these seconds as far as possible. Returns how many were granted.</summary>
    public double Spend(double seconds, DateTimeOffset now)
    {
        Refill(now);
        double available = InHand + Forgivable;
        double granted = Math.Min(seconds, available);
        double excess = Math.Max(0, granted - InHand);
        mSpent += granted - excess;
        mExcess += excess;
        mExcessInMatch += excess;
        return granted;
    }

    /// <summary>Spends these seconds if all of them can be granted; otherwise returns false and spends nothing.</summary>
    public bool Takes(double seconds, DateTimeOffset now)
    {
        if (!Has(seconds, now)) return false;
        Spend(seconds, now);
        return true;
    }

    /// <summary>Refills the budget. Nothing beyond it is granted until some time has passed.</summary>
    public void Restart(DateTimeOffset now)
    {
        mSpent = 0;
        mExcess = line.Pause;
        mUpdatedAt = now;
    }
}
