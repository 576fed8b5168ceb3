namespace Protocol;

/// <summary>Keys of the statistics in a player's account.</summary>
public static class PlayerStatistics
{
    public const string EXPERIENCE = "xp";
    public const string LEVEL = "lvl";

    /// <summary>IQ points, which matches pay in addition to experience points.</summary>
    public const string BRAINS = "_xp";

    /// <summary>Number of matches, including private ones.</summary>
    public const string MATCHES = "gms";
    public const string PRIVATE_MATCHES = "pvgms";
    public const string WINS = "win";
    public const string PLAYGROUND_WINS = "srW";
    public const string KILLS = "tk";
    public const string DEATHS = "td";

    public const string TROPHIES = "trpLC";
    public const string LEAGUE = "trpLg";
    public const string DIVISION = "trpDv";
    /// <summary>Number of trophies at which the player's division begins.</summary>
    public const string DIVISION_BEGINS = "trpDvSp";
    /// <summary>Number of trophies at which the player's division ends.</summary>
    public const string DIVISION_ENDS = "trpDvEp";
}
