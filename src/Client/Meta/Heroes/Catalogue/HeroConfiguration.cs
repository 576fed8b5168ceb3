namespace Client;

/// <summary>Looks heroes up in the roster and the level file.</summary>
public sealed class HeroConfiguration : IHeroConfiguration
{
    readonly HeroCollectionData mRoster = new();
    readonly HeroLevelConfiguration mLevels = new();

    public HeroConfiguration() => LoadHeros();

    public Dictionary<string, float> DisplayMultipliers => mRoster.DisplayMultipliers;
    public float AbilityTimerinMS => mRoster.AbilityTimerinMS;

    public void LoadLevels() => mLevels.Load();

    public void LoadHeros()
    {
        mRoster.Load();
        mLevels.Load();
    }

    public List<HeroData> GetSupportedHeros() => mRoster.Heros.FindAll(hero => hero.IsSupportedByClient);
    public List<HeroLevelData> GetHeroLevels(string? baseId) => mLevels.Levels.FindAll(level => level.BaseId == baseId);
    public HeroLevelData? GetHeroLevel(string? levelId) => mLevels.GetHeroLevel(levelId);
    public HeroLevelData? GetHeroLevelWithBaseId(string? baseId, int lvl) => mLevels.GetHeroLevel(baseId, lvl);
    public HeroData? GetHeroDataWithBaseId(string? baseId) => mRoster.Heros.Find(hero => hero.BaseId == baseId);
    public HeroLevelData? GetStartingLevelWithBaseId(string? baseId) => GetHeroLevels(baseId).MinBy(level => level.Level);
    public HeroLevelData? GetMaxLevelWithBaseId(string? baseId) => GetHeroLevels(baseId).MaxBy(level => level.Level);
    public HeroData? GetHeroDataForToken(string? token) => mRoster.Heros.Find(hero => hero.UnlockKey == token);
    public HeroLevelData? GetNextHeroLevel(string? baseId, int currentLevel) => GetHeroLevelWithBaseId(baseId, currentLevel + 1);
}
