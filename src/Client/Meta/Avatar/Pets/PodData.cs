/*
 * Holds the catalogue data of one kind of pod; its rarity is looked up by Id at each read, with
 * "free" as the fallback.
 */
using System.Text.Json.Serialization;

namespace Client;

/// <summary>Something that pets hatch from.</summary>
public sealed class PodData : Data
{
    [JsonPropertyName("id")] public string Id { get; set; } = "";
    [JsonPropertyName("nm")] public string Name { get; set; } = "";
    [JsonPropertyName("ds")] public string Description { get; set; } = "";

    [JsonIgnore] public string Rarity => GameElementManager.GetGameElementById(Id)?.Rarity ?? "free";
}
