/*
 * Answers skin queries from the HeroSkinCollectionData it is given, whose list LoadSkins fills.
 */
namespace Client;

/// <summary>Loads and finds the skins of heroes.</summary>
public sealed class SkinDataLoader(HeroSkinCollectionData file) : ISkinConfiguration
{
    public void LoadSkins() => file.Load();
    public HeroSkinData? GetSkin(string? skinId) => file.GetHeroSkinData(skinId);
    /// <summary>
    /// Keeps the order of the list, whereas GetHeroSkinDataForHero sorts by SortOrder.
    /// </summary>
    public List<HeroSkinData> GetSupportedSkins(string? baseId) => file.Skins.FindAll(skin => skin.BaseHeroId == baseId && skin.IsSupportedByClient);
    public List<HeroSkinData> GetSupportedSkins() => file.Skins.FindAll(skin => skin.IsSupportedByClient);
}
