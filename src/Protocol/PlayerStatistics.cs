namespace Protocol;

/// <summary>Keys of a player's statistics over all matches. The server updates the values, and the client shows them.</summary>
public static class PlayerStatistics
{
    public const string EXPERIENCE = "xp";
    public const string LEVEL = "lvl";
    public const string BRAINS = "_xp";

    /// <summary>Number of matches, including private ones.</summary>
    public const string MATCHES = "gms";
    public const string PRIVATE_MATCHES = "pvgms";
    public const string WINS = "win";
    public const string PLAYGROUND_WINS = "srW";
    public const string KILLS = "tk";
    public const string DEATHS = "td";

    public const string TROPHIES = "trpLC";

    /// <summary>The player's league and division on the trophy road, and the number of trophies at which that division begins and ends.</summary>
    public const string LEAGUE = "trpLg";
    public const string DIVISION = "trpDv";
    public const string DIVISION_BEGINS = "trpDvSp";
    public const string DIVISION_ENDS = "trpDvEp";
}
