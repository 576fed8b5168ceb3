/*
 * Holds the skin list read from the JSON configuration and looks skins up by id or by hero.
 */
using System.Text.Json.Serialization;

namespace Client;

/// <summary>The file of all skins.</summary>
public sealed class HeroSkinCollectionData : IConfigData
{
    [JsonPropertyName("skins")] public List<HeroSkinData> Skins { get; set; } = [];
    [JsonIgnore] public string FileName => "jsons/skins";
    [JsonIgnore] public string RootKey => "skins";

    public void Load()
    {
        // A null result or an empty list leaves the current skins in place, so a failed read
        // doesn't wipe them.
        if (ConfigFile.Read<HeroSkinCollectionData>(FileName) is { Skins.Count: > 0 } read) Skins = read.Skins;
    }

    public HeroSkinData? GetHeroSkinData(string? id) => string.IsNullOrEmpty(id) ? null : Skins.Find(skin => skin.Id == id);

    public List<HeroSkinData> GetHeroSkinDataForHero(string? baseId) =>
        [.. Skins.Where(skin => skin.BaseHeroId == baseId && skin.IsSupportedByClient).OrderBy(skin => skin.SortOrder)];
}
