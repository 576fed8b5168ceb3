namespace Client;

/// <summary>A season of the trophy league, with its levels.</summary>
public sealed class League
{
    TrophyLeagueData? levelData;

    public void SetLevelData(TrophyLeagueData? data) => levelData = data;

    /// <summary>The levels of the season; null until they have been fetched.</summary>
    public TrophyLeagueData? GetLeagueLevels() => levelData;

    /// <summary>Despite the name, returns a level of the trophy league, not of the season pass.</summary>
    public TrophyLeagueLevelDetails? GetBattlePassLevelInfoForLevel(int index) => levelData?.Levels[index];
}
