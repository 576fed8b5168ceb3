/*
 * Holds two maps of whole numbers, which the constructor reads and ToSFS writes through NumberMap
 * instead of the field list of a Payload. The getters look up single statistics by key through
 * Stat.
 */
namespace Protocol.Rooms;

/// <summary>Statistics and wallet of a player in an actor-component room.</summary>
public sealed class PlayerGame : CompData, IPlayerGame
{
    public const string XP_IN_STATS = PlayerStatistics.EXPERIENCE;
    public const string IQ_IN_STATS = PlayerStatistics.BRAINS;
    public const string LVL_IN_STATS = PlayerStatistics.LEVEL;
    public const string TROPHIES_IN_STATS = "tr";

    public Dictionary<string, int>? stats;
    public Dictionary<string, int>? wallet;

    public PlayerGame()
    {
    }

    public PlayerGame(KeyValues sfsObj)
    {
        stats = NumberMap.Read(sfsObj.GetObject("st"));
        wallet = NumberMap.Read(sfsObj.GetObject("wlt"));
    }

    public IReadOnlyDictionary<string, int>? Stats => stats;
    public IReadOnlyDictionary<string, int>? Wallet => wallet;

    public int GetLevel() => Stat(LVL_IN_STATS);
    public int GetXPPoints() => Stat(XP_IN_STATS);
    public int GetIQPoints() => Stat(IQ_IN_STATS);

    /// <summary>
    /// A null map is written as an empty one, so a receiver can't tell the two apart.
    /// </summary>
    public KeyValues ToSFS() => new KeyValues(capacity: 2)
        .PutObject("st", NumberMap.Write(stats ?? []))
        .PutObject("wlt", NumberMap.Write(wallet ?? []));

    /// <summary>
    /// Gives 0 if there are no statistics or the key is missing, so a level of 0 can also mean that
    /// none was sent.
    /// </summary>
    int Stat(string key) => stats is not null && stats.TryGetValue(key, out int value) ? value : 0;
}
