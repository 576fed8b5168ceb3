/*
 * Answers questions about a player's statistics, currencies and items by reading a VLPlayerGame on
 * each call, with no values cached in the struct. Statistics go through GetIntValueFor, each
 * getter with its own key, while coins and gems come from the record's wallet. Without a record,
 * numbers read as 0 and checks as false, so callers needn't test for a signed-in player first.
 */
using Protocol;

namespace Client;

/// <summary>Statistics and currencies of a player, read from the player's record. Copies of this struct share the record.</summary>
public struct ProfileStats(VLPlayerGame? playerGame)
{
    const string XP_KEY = PlayerStatistics.EXPERIENCE;
    const string IQ_KEY = PlayerStatistics.BRAINS;
    const string LEVEL_KEY = PlayerStatistics.LEVEL;
    const string COINS_KEY = "gold";
    const string GEMS_KEY = "gem";
    const string GAMES_KEY = PlayerStatistics.MATCHES;
    const string PRIVATE_GAMES_KEY = PlayerStatistics.PRIVATE_MATCHES;
    const string TOTAL_KILLS_KEY = PlayerStatistics.KILLS;
    const string TOTAL_DEATHS_KEY = PlayerStatistics.DEATHS;
    const string WINS_KEY = PlayerStatistics.WINS;
    const string FIRST_KILLS_KEY = "ifk";
    /// <summary>
    /// GetStatAsInt translates this key and the next to GAMES_KEY and WINS_KEY. GetIntValueFor
    /// looks up a key unchanged, so it doesn't know them as aliases.
    /// </summary>
    const string TOTAL_MATCHES_PLAYED = "tmp";
    const string TOTAL_WINS = "tw";
    const string TROPHY_KEY = PlayerStatistics.TROPHIES;
    const string TROPHY_LEAGUE_KEY = PlayerStatistics.LEAGUE;
    const string TROPHY_DIVISION_KEY = PlayerStatistics.DIVISION;
    const string TROPHY_DIVISION_STARTPOINT_KEY = PlayerStatistics.DIVISION_BEGINS;
    const string TROPHY_DIVISION_ENDPOINT_KEY = PlayerStatistics.DIVISION_ENDS;
    const string LEAGUE_KEY = "lg";
    const string LEAGUE_DIVISION_KEY = "ld";
    const string MMR_KEY = "mmr";

    /// <summary>
    /// The field hides the constructor parameter of the same name. It isn't readonly because Clone
    /// may set it.
    /// </summary>
    VLPlayerGame? playerGame = playerGame;

    /// <summary>Statistics of the signed-in player.</summary>
    public static ProfileStats Mine => new(VLSDKManager.CurrentPlayerGame);

    /// <summary>Takes over the values of another record.</summary>
    public void Clone(VLPlayerGame record)
    {
        // Without a record, only this copy of the struct starts to refer to the given one. With a
        // record, the data is written into the object that other copies share, so they see it too.
        if (playerGame is null)
            playerGame = record;
        else
            playerGame.Clone(record);
    }

    public readonly bool IsItemUnlocked(string itemId) => playerGame?.IsItemUnlocked(itemId) ?? false;
    public readonly bool IsItemOwned(string itemId) => playerGame?.IsItemOwned(itemId) ?? false;

    public readonly int GetXPPoints() => GetIntValueFor(XP_KEY);
    public readonly int GetIQPoints() => GetIntValueFor(IQ_KEY);
    public readonly int GetPlayerLevel() => GetIntValueFor(LEVEL_KEY);
    public readonly int GetTrophies() => GetIntValueFor(TROPHY_KEY);
    public readonly int GetTrophyLeague() => GetIntValueFor(TROPHY_LEAGUE_KEY);
    public readonly int GetTrophyLeagueDivision() => GetIntValueFor(TROPHY_DIVISION_KEY);
    public readonly int GetTrophyLeagueDivisionStartPoint() => GetIntValueFor(TROPHY_DIVISION_STARTPOINT_KEY);
    public readonly int GetTrophyLeagueDivisionEndPoint() => GetIntValueFor(TROPHY_DIVISION_ENDPOINT_KEY);
    public readonly int GetMMR() => GetIntValueFor(MMR_KEY);
    public readonly int GetLeague() => GetIntValueFor(LEAGUE_KEY);
    public readonly int GetLeagueDivision() => GetIntValueFor(LEAGUE_DIVISION_KEY);
    public readonly int GetGamesPlayed() => GetIntValueFor(GAMES_KEY);
    public readonly int GetPrivateGamesPlayed() => GetIntValueFor(PRIVATE_GAMES_KEY);
    public readonly int GetWins() => GetIntValueFor(WINS_KEY);
    public readonly int GetFirstKills() => GetIntValueFor(FIRST_KILLS_KEY);
    public readonly int GetDeaths() => GetIntValueFor(TOTAL_DEATHS_KEY);
    public readonly int GetKills() => GetIntValueFor(TOTAL_KILLS_KEY);

    public readonly int GetTotalWins() => GetWins();
    /// <summary>
    /// Derived and not stored: 10 games with 6 wins give 4. Private games have a key of their own
    /// and don't enter into it.
    /// </summary>
    public readonly int GetTotalLosses() => GetGamesPlayed() - GetWins();
    public readonly int GetTotalMatchesPlayed() => GetGamesPlayed();
    public readonly int GetPlayerCoins() => playerGame?.GetWalletValue(COINS_KEY) ?? 0;
    public readonly int GetPlayerGems() => playerGame?.GetWalletValue(GEMS_KEY) ?? 0;

    /// <summary>
    /// False without a record, even if the amount is 0, and false for a type other than the two
    /// wallet keys. The limit is inclusive: 50 gems are enough for 50.
    /// </summary>
    public readonly bool HasEnoughOfCurrency(string type, int amtRequired) => playerGame is not null && type switch
    {
        GEMS_KEY => GetPlayerGems() >= amtRequired,
        COINS_KEY => GetPlayerCoins() >= amtRequired,
        _ => false,
    };

    /// <summary>Value of a statistic. Also knows the keys that rooms use for matches and wins.</summary>
    public readonly int GetStatAsInt(string key) => GetIntValueFor(key switch
    {
        TOTAL_MATCHES_PLAYED => GAMES_KEY,
        TOTAL_WINS => WINS_KEY,
        _ => key,
    });

    /// <summary>Value of a statistic; 0 if it is missing or not a 32-bit integer.</summary>
    public readonly int GetIntValueFor(string key)
    {
        // Null if the record, the statistic or its value is missing. That case isn't logged,
        // unlike a value of another type.
        var value = playerGame?.GetStatValue(key)?.valueObject;
        if (value is not (null or int))
            Log.Once($"Statistic {key} is a {value.GetType().Name}");
        // A boxed number only matches its exact type, so a long 5 isn't converted but gives 0.
        return value as int? ?? 0;
    }
}
