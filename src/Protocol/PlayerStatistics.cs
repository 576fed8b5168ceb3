namespace Protocol;

/// <summary>What a player's record counts of him over all his matches. The server keeps it, his game shows it.</summary>
public static class PlayerStatistics
{
    public const string EXPERIENCE = "xp";
    public const string LEVEL = "lvl";
    public const string BRAINS = "_xp";

    /// <summary>All matches, the private ones too.</summary>
    public const string MATCHES = "gms";
    public const string PRIVATE_MATCHES = "pvgms";
    public const string WINS = "win";
    public const string PLAYGROUND_WINS = "srW";
    public const string KILLS = "tk";
    public const string DEATHS = "td";

    public const string TROPHIES = "trpLC";

    /// <summary>Where on the trophy road he is, and with how many trophies that part begins and ends.</summary>
    public const string LEAGUE = "trpLg";
    public const string DIVISION = "trpDv";
    public const string DIVISION_BEGINS = "trpDvSp";
    public const string DIVISION_ENDS = "trpDvEp";
}
