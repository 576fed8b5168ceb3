/*
 * Joins three sources: the tournament entry with times and progress, the season data parsed from
 * the entry's JSON, and the level data, which is supplied separately through SetLevelData.
 * Constructing a pass also starts the watch for stages that are still locked. Later entries go
 * through SetTournament, which refreshes times and progress but leaves the parsed season data as
 * it was.
 */
using VelMora.Core.Models;

namespace Client;

/// <summary>A season pass, with the progress of the player.</summary>
public sealed class BattlePass
{
    VLTournamentEntry passTournament;
    BattlePassLevelData levelData = new();

    public BattlePass(VLTournamentEntry passTournament, IBattlePassManager battlePassManager)
    {
        this.passTournament = passTournament;
        BattlePassStats = new PlayerBattlePassTournamentStats(passTournament);
        // JSON that parses to null gives a pass without stages, so Data is never null.
        Data = ConfigFile.Parse<BattlePassData>(passTournament.dataAsJson) ?? new();
        // The handler's task isn't awaited, so the timer that reports a stage doesn't wait for it.
        Data.Init(stage => battlePassManager.HandleBattleStageUnlocked(stage).Forget());
    }

    public string Id => passTournament.id;
    public string Title => passTournament.title;
    public long StartTime => passTournament.startTime;
    public long EndTime => passTournament.endTime;
    public bool HasStarted => passTournament.HasStarted;
    public bool HasEnded => passTournament.HasEnded;
    public IBattlePassData Data { get; }
    public IBattlePassStats BattlePassStats { get; }
    public IReadOnlyList<BattlePassLevelInfo> Levels => levelData.Levels;
    /// <summary>
    /// Compares with the number of levels: with 10 levels, this is true from level 10 on. Without
    /// levels, it is already true at level 0.
    /// </summary>
    public bool IsAtTop => BattlePassStats.BattlePassLevel >= Levels.Count;

    /// <summary>All levels in ascending order, with the state of their rewards.</summary>
    public IEnumerable<BattlePassLevelDetails> LevelDetails => Levels.Select(level => new BattlePassLevelDetails(this, level));

    /// <summary>Updates the player's progress.</summary>
    public void SetTournament(VLTournamentEntry entry)
    {
        // Both must get the new entry, or the times here and the progress in BattlePassStats would
        // come from different entries.
        passTournament = entry;
        BattlePassStats.SetTournament(entry);
    }

    public void SetLevelData(BattlePassLevelData levelData) => this.levelData = levelData;
    public BattlePassLevelData GetBattlePassLevels() => levelData;

    /// <summary>Returns null for a level that the pass doesn't have.</summary>
    public BattlePassLevelInfo? GetBattlePassLevelInfoForLevel(int level) => levelData.GetLevelInfoForLevel(level);

    public BattlePassRewardDetails? GetRewardDetails(int level, BattlePassTierType tier) =>
        GetBattlePassLevelInfoForLevel(level) is { } info ? new BattlePassLevelDetails(this, info).GetRewardDetails(tier) : null;
}
