namespace Client;

/// <summary>Types of rewards that the server holds until they are claimed.</summary>
public enum KnownEscrowTypes
{
    ReferralInstall = 0,
    AdReward = 1,
    EndMatch = 2,
    CalendarReward = 3,
    WacthXAd = 4,
    DailySpin = 5,
    PiggyBank = 6,
    PumblePass = 10,
    League = 11,
}
