/*
 * Finds skins by id or hero once LoadSkins has filled the list.
 */
namespace Client;

/// <summary>Loads and finds skins.</summary>
public interface ISkinConfiguration
{
    void LoadSkins();
    HeroSkinData? GetSkin(string? skinId);
    List<HeroSkinData> GetSupportedSkins(string? baseId);
}
