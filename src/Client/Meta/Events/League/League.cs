namespace Client;

/// <summary>A trophy league with its levels.</summary>
public sealed class League
{
    TrophyLeagueData? levelData;

    public void SetLevelData(TrophyLeagueData? data) => levelData = data;

    /// <summary>The levels of the league; null until they have been fetched.</summary>
    public TrophyLeagueData? GetLeagueLevels() => levelData;

    public TrophyLeagueLevelDetails? GetBattlePassLevelInfoForLevel(int index) => levelData?.Levels[index];
}
