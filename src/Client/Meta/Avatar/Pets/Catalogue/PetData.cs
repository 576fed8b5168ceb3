using System.Text.Json.Serialization;

namespace Client;

/// <summary>A kind of pet.</summary>
public sealed class PetData : Data
{
    [JsonPropertyName("id")] public string Id { get; set; } = "";
    [JsonPropertyName("sort")] public int Sort { get; set; }
    [JsonPropertyName("nm")] public string Name { get; set; } = "";
    [JsonPropertyName("ds")] public string Description { get; set; } = "";
    [JsonPropertyName("btp")] public BodyType BodyType { get; set; }
    [JsonPropertyName("brd")] public string Breed { get; set; } = "";
    [JsonPropertyName("sp")] public PetType SpeciesType { get; set; }
    [JsonPropertyName("sc")] public float Scale { get; set; }
    /// <summary>Name of the pet's skin. All pets share one figure.</summary>
    [JsonPropertyName("addr")] public string AddressableKey { get; set; } = "";
    /// <summary>Messages that can be shown when the pet hatches.</summary>
    [JsonPropertyName("msgopn")] public string[]? MessageOptions { get; set; }
    /// <summary>Numbers of the modes in which the pet can use its powers.</summary>
    [JsonPropertyName("pmode")] public int[] GameModePowerIndex { get; set; } = [];
    [JsonPropertyName("pow")] public string[] PetPowerKeys { get; set; } = [];

    [JsonIgnore] public GameElement? PetItemElement => GameElementManager.GetGameElementById(Id);
    [JsonIgnore] public string Rarity => PetItemElement?.Rarity ?? "";
    [JsonIgnore] public string Species => SpeciesType.ToString();
    [JsonIgnore] public bool IsSupportedByClient => PetItemElement?.IsSupportedByClient == true;
    [JsonIgnore] public string? BadgeText => PetItemElement?.Tag;

    [JsonIgnore] public bool Flies => Breed is "Toucan" or "Parrot" or "Dragon";
}
