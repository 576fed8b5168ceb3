/*
 * Separates callers from how heroes and levels are stored and loaded. Lookups of a single entry
 * can return null, so callers must handle unknown ids, tokens and levels.
 */
namespace Client;

/// <summary>Finds heroes and their levels.</summary>
public interface IHeroConfiguration
{
    Dictionary<string, float> DisplayMultipliers { get; }
    float AbilityTimerinMS { get; }
    void LoadLevels();
    void LoadHeros();
    List<HeroData> GetSupportedHeros();
    List<HeroLevelData> GetHeroLevels(string? baseId);
    HeroLevelData? GetHeroLevel(string? levelId);
    HeroLevelData? GetHeroLevelWithBaseId(string? baseId, int lvl);
    HeroData? GetHeroDataWithBaseId(string? baseId);
    HeroLevelData? GetStartingLevelWithBaseId(string? baseId);
    HeroLevelData? GetMaxLevelWithBaseId(string? baseId);
    HeroData? GetHeroDataForToken(string? token);
    /// <summary>
    /// Null if no level is exactly one above the given one.
    /// </summary>
    HeroLevelData? GetNextHeroLevel(string? baseId, int currentLevel);
}
