namespace Protocol.Rooms;

/// <summary>The part of a player's data that the realtime server sends to clients: statistics, wallet and custom texts.</summary>
public sealed class SFSPlayerGame : IPlayerGame
{
    public const string STATS = "sts";
    public const string WALLET = "wlt";
    public const string CUSTOM_INFO = "cinf";
    public const string XP_IN_STATS = PlayerStatistics.EXPERIENCE;
    public const string IQ_IN_STATS = PlayerStatistics.BRAINS;
    public const string LVL_IN_STATS = PlayerStatistics.LEVEL;

    /// <summary>Computes the level from experience points. The client sets it, using its table of levels.</summary>
    public static Func<int, int> LevelForXP { get; set; } = _ => 0;

    public Dictionary<string, int>? Stats { get; set; }
    public Dictionary<string, int>? Wallet { get; set; }
    public Dictionary<string, string?>? CustomInfo { get; set; }

    IReadOnlyDictionary<string, int>? IPlayerGame.Stats => Stats;
    IReadOnlyDictionary<string, int>? IPlayerGame.Wallet => Wallet;

    public SFSPlayerGame WithSFS(KeyValues sfsObj)
    {
        Stats = NumberMap.Read(sfsObj.GetObject(STATS)) ?? Stats;
        Wallet = NumberMap.Read(sfsObj.GetObject(WALLET)) ?? Wallet;
        if (sfsObj.GetObject(CUSTOM_INFO) is { } texts)
        {
            CustomInfo = [];
            for (int i = 0; i < texts.Count; i++) CustomInfo.TryAdd(texts.KeyAt(i), texts.TextAt(i));
        }
        return this;
    }

    public KeyValues ToSFS() => SFSBuilder.Builder()
        .WithSFSObject(STATS, Stats, NumberMap.Write)
        .WithSFSObject(WALLET, Wallet, NumberMap.Write)
        .WithSFSObject(CUSTOM_INFO, CustomInfo, Write)
        .Build();

    static KeyValues Write(Dictionary<string, string?> texts)
    {
        var sfsObj = new KeyValues(texts.Count);
        foreach (var (key, value) in texts) sfsObj.PutUtf(key, value);
        return sfsObj;
    }

    public int GetXPPoints() => Stat(XP_IN_STATS) ?? 0;
    public int GetIQPoints() => Stat(IQ_IN_STATS) ?? 0;

    /// <summary>The player's level. If it wasn't sent, it is computed from the experience points.</summary>
    public int GetLevel()
    {
        if (Stat(LVL_IN_STATS) is { } level) return level;
        int points = GetXPPoints();
        return points <= 0 ? 0 : LevelForXP(points);
    }

    int? Stat(string key) => Stats is not null && Stats.TryGetValue(key, out int value) ? value : null;
}
