/*
 * Answers lookups by scanning two in-memory lists, one of heroes and one of their levels. The
 * constructor fills both, and a later load can replace them, so callers that keep a result may
 * hold old data. Lookups of a single entry give null when nothing matches, while list lookups give
 * an empty list.
 */
namespace Client;

/// <summary>Finds heroes and their levels, which come from two files.</summary>
public sealed class HeroConfiguration : IHeroConfiguration
{
    readonly HeroCollectionData mHeroes = new();
    readonly HeroLevelConfiguration mLevels = new();

    public HeroConfiguration() => LoadHeros();

    public Dictionary<string, float> DisplayMultipliers => mHeroes.DisplayMultipliers;
    public float AbilityTimerinMS => mHeroes.AbilityTimerinMS;

    public void LoadLevels() => mLevels.Load();

    public void LoadHeros()
    {
        mHeroes.Load();
        mLevels.Load();
    }

    public List<HeroData> GetSupportedHeros() => mHeroes.Heros.FindAll(hero => hero.IsSupportedByClient);
    public List<HeroLevelData> GetHeroLevels(string? baseId) => mLevels.Levels.FindAll(level => level.BaseId == baseId);
    public HeroLevelData? GetHeroLevel(string? levelId) => mLevels.GetHeroLevel(levelId);
    public HeroLevelData? GetHeroLevelWithBaseId(string? baseId, int lvl) => mLevels.GetHeroLevel(baseId, lvl);
    public HeroData? GetHeroDataWithBaseId(string? baseId) => mHeroes.Heros.Find(hero => hero.BaseId == baseId);
    /// <summary>
    /// The levels come in file order, so the lowest is searched for; a hero without levels gives
    /// null.
    /// </summary>
    public HeroLevelData? GetStartingLevelWithBaseId(string? baseId) => GetHeroLevels(baseId).MinBy(level => level.Level);
    public HeroLevelData? GetMaxLevelWithBaseId(string? baseId) => GetHeroLevels(baseId).MaxBy(level => level.Level);
    public HeroData? GetHeroDataForToken(string? token) => mHeroes.Heros.Find(hero => hero.UnlockKey == token);
    /// <summary>
    /// Needs an exact match: from level 3 only level 4 counts, so the highest level gives null.
    /// </summary>
    public HeroLevelData? GetNextHeroLevel(string? baseId, int currentLevel) => GetHeroLevelWithBaseId(baseId, currentLevel + 1);
}
