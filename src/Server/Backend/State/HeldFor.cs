namespace Server;

/// <summary>Why a reward is held for a player. The numbers are those in messages.</summary>
public enum HeldFor
{
    Referral = 0,
    Advertisement = 1,
    MatchEnd = 2,
    Calendar = 3,
    Task = 4,
    DailySpin = 5,
    PiggyBank = 6,
    Pass = 10,
    League = 11,
}
