namespace Client;

/// <summary>A season's pass, with where the player stands in it.</summary>
public sealed class BattlePass(VLTournamentEntry entry, BattlePassLevelData levelData)
{
    public string Id => entry.id;
    public string Title => entry.title;
    public long EndTime => entry.endTime;
    public bool HasEnded => entry.HasEnded;
    public int Points => Property(MatchRewards.kSpKey) as int? ?? 0;
    public int Level => Math.Max(1, Property("bplvl") as int? ?? 1);
    public bool IsGold => Property("bptp") is "golden";
    public BattlePassLevelData LevelData => levelData;
    public IReadOnlyList<BattlePassLevelInfo> Levels => levelData.Levels;
    public IReadOnlyList<BattlePassStageInfo> Stages => Data.stages;

    /// <summary>The board of this season, that of the last one among its holders, and that of the last one for everybody.</summary>
    public EventLeaderBoardCustomData? CurrentLbCustomData => Data.elcd;
    public EventLeaderBoardCustomData? LastLbCustomData => Data.elpr;
    public EventLeaderBoardCustomData? LastGlobleLbCustomData => Data.gapl;
    public bool IsAtTop => Level >= Levels.Count;

    public BattlePassLevelInfo LevelAt(int points) => Levels.LastOrDefault(level => level.StartPoints <= points) ?? Levels[0];

    PassData Data => field ??= ConfigFile.Parse<PassData>(entry.dataAsJson) ?? new();

    /// <summary>From the first to the last.</summary>
    public IEnumerable<BattlePassLevelDetails> LevelDetails => Levels.Select(level => new BattlePassLevelDetails(this, level));

    public BattlePassRewardDetails? GetRewardDetails(int level, BattlePassTierType tier) =>
        LevelDetails.Where(details => details.Level == level).Select(details => details.GetRewardDetails(tier)).FirstOrDefault();

    object? Property(string key) => entry.properties.GetValueOrDefault(key)?.valueObject;

    sealed class PassData
    {
        public List<BattlePassStageInfo> stages { get; set; } = [];
        public EventLeaderBoardCustomData? elcd { get; set; }
        public EventLeaderBoardCustomData? elpr { get; set; }
        public EventLeaderBoardCustomData? gapl { get; set; }
    }
}
