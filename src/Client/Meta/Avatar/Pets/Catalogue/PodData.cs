using System.Globalization;
using System.Text.Json.Serialization;

namespace Client;

/// <summary>A pod, from which a pet hatches.</summary>
public sealed class PodData : Data
{
    [JsonPropertyName("id")] public string Id { get; set; } = "";
    [JsonPropertyName("nm")] public string Name { get; set; } = "";
    [JsonPropertyName("img")] public string Image { get; set; } = "";
    [JsonPropertyName("ds")] public string Description { get; set; } = "";
    [JsonPropertyName("items")] public PodItemData[] Items { get; set; } = [];
    /// <summary>Exchange rates of pets for pods of this kind, by species and rarity of the pets.</summary>
    [JsonPropertyName("ex")] public Dictionary<string, Dictionary<string, ExchangeData>>? PetExchangeData { get; set; }
    [JsonPropertyName("sp")] public PetType SpeciesType { get; set; }
    [JsonPropertyName("isv")] public bool IsStoreVisible { get; set; }

    [JsonIgnore] public GameElement? PodElement => GameElementManager.GetGameElementById(Id);
    [JsonIgnore] public string Rarity => PodElement?.Rarity ?? "";
    [JsonIgnore] public bool IsSupportedByClient => PodElement?.IsSupportedByClient == true;
    [JsonIgnore] public string? BadgeText => PodElement?.Tag;

    /// <summary>Icon for the rarity and species of the pod, or the pod's own if the table has none.</summary>
    [JsonIgnore]
    public Sprite? BreedIcon
    {
        get
        {
            int index = (int)SpeciesType - 1; // The species are numbered from 1.
            return IconManager.Instance.GetPodRarityInfo(Rarity).BreedIcon.ElementAtOrDefault(index) ?? IconManager.Instance.GetIconSprite(Image);
        }
    }

    /// <summary>The chance of each rarity in percent, in the order in which the pod lists them.</summary>
    public Dictionary<string, float> GetDistributionByRarity()
    {
        var chances = new Dictionary<string, float>();
        foreach (var item in Items)
            if (item.PodItemElement is { } pet) chances[pet.Rarity] = chances.GetValueOrDefault(pet.Rarity) + item.Distribution;
        return chances;
    }

    public ExchangeData? GetExchangeData(PetData pet)
    {
        string species = ((int)pet.SpeciesType).ToString(CultureInfo.InvariantCulture);
        return PetExchangeData?.GetValueOrDefault(species)?.GetValueOrDefault(pet.Rarity);
    }
}
