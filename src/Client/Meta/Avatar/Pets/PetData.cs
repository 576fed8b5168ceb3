using System.Text.Json.Serialization;

namespace Client;

/// <summary>A kind of pet.</summary>
public sealed class PetData : Data
{
    [JsonPropertyName("id")] public string Id { get; set; } = "";
    [JsonPropertyName("nm")] public string Name { get; set; } = "";
    [JsonPropertyName("ds")] public string Description { get; set; } = "";
    [JsonPropertyName("brd")] public string Breed { get; set; } = "";
    /// <summary>The name of its figure.</summary>
    [JsonPropertyName("addr")] public string AddressableKey { get; set; } = "";
    /// <summary>The modes in which its powers count.</summary>
    [JsonPropertyName("pmode")] public int[] GameModePowerIndex { get; set; } = [];
    [JsonPropertyName("pow")] public string[] PetPowerKeys { get; set; } = [];

    [JsonIgnore] public string Rarity => GameElementManager.GetGameElementById(Id)?.Rarity ?? "free";
}
