namespace Server.Rooms;

/// <summary>
/// The time that a player has had in a match for one kind of deed: as much as has passed, and what a bad line brings late.
/// Nobody saves up more than that, however long he is silent.
/// </summary>
/// <param name="most">Seconds that anybody may have in hand at any time.</param>
public sealed class OwnTime(LobbyRules.LineRules line, double most)
{
    double mSpent;

    /// <summary>What the last pause has brought late, and all of them in this match.</summary>
    double mLate, mForgiven;
    DateTimeOffset mAt;

    double InHand => most - mSpent;
    double Forgivable => Math.Min(line.Pause - mLate, line.Match - mForgiven);

    /// <summary>Whether he can have spent so many seconds on it by now.</summary>
    public bool Has(double seconds, DateTimeOffset now)
    {
        double spent = mSpent - (now - mAt).TotalSeconds * line.Haste;
        mAt = now;
        mSpent = Math.Max(0, spent);
        mLate = Math.Max(0, mLate + Math.Min(0, spent));
        return seconds <= InHand + Forgivable;
    }

    /// <summary>Answers how many of these seconds he has had.</summary>
    public double Spend(double seconds, DateTimeOffset now)
    {
        double had = Has(seconds, now) ? seconds : InHand + Forgivable;
        double late = Math.Max(0, had - InHand);
        mSpent += had - late;
        mLate += late;
        mForgiven += late;
        return had;
    }

    public bool Takes(double seconds, DateTimeOffset now) => Has(seconds, now) && Spend(seconds, now) >= seconds;

    /// <summary>Whatever he did before counts no more, nor does what his line still has of it.</summary>
    public void Restart(DateTimeOffset now) => (mSpent, mLate, mAt) = (0, line.Pause, now);
}
