namespace Client;

/// <summary>A trophy league and its steps.</summary>
public sealed class League
{
    TrophyLeagueData? levelData;

    public void SetLevelData(TrophyLeagueData? data) => levelData = data;

    /// <summary>None until the server has told them.</summary>
    public TrophyLeagueData? GetLeagueLevels() => levelData;

    public TrophyLeagueLevelDetails? GetBattlePassLevelInfoForLevel(int index) => levelData?.Levels[index];
}
