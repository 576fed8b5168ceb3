using System.Text.Json.Serialization;

namespace Client;

/// <summary>An entry in the list of hero skins: its names, image and skeleton, and the hero who wears it.</summary>
public sealed class HeroSkinData : Data
{
    GameElement? mItemElement;

    [JsonPropertyName("id")] public string Id { get; set; } = "";
    [JsonPropertyName("nm")] public string Name { get; set; } = "";
    [JsonPropertyName("ds")] public string Description { get; set; } = "";
    [JsonPropertyName("tp")] public string Type { get; set; } = "";
    [JsonPropertyName("bid")] public string BaseHeroId { get; set; } = "";
    [JsonPropertyName("sknm")] public string SkinName { get; set; } = "";
    [JsonPropertyName("skid")] public string skeletonId { get; set; } = "";
    [JsonPropertyName("anid")] public string animatorId { get; set; } = "";
    [JsonPropertyName("img")] public string Image { get; set; } = "";
    [JsonPropertyName("isdefault")] public bool IsDefault { get; set; }
    [JsonPropertyName("sort")] public int SortOrder { get; set; }

    /// <summary>Rarity given in the list of skins. It is the same as <see cref="Rarity"/>, which comes from the list of items.</summary>
    [JsonPropertyName("rarity")] public string SkinRarity { get; set; } = "";
    [JsonIgnore] public GameElement? ItemElement => mItemElement ??= GameElementManager.GetGameElementById(Id);
    [JsonIgnore] public string Rarity => ItemElement?.Rarity ?? Rarities.None;
    [JsonIgnore] public bool IsSupportedByClient => ItemElement?.IsSupportedByClient ?? true;

    public HeroSkinData Clone() => (HeroSkinData)MemberwiseClone();
}
