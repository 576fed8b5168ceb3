/*
 * Holds the art settings under "bg" in an offer's custom data; a key that is absent from the JSON
 * keeps its default here, so its text or colour list is empty, not null.
 */
using System.Text.Json.Serialization;

namespace Client;

/// <summary>One piece of promotional art.</summary>
public sealed class PromoElementData
{
    [JsonPropertyName("url")] public string Url { get; set; } = "";
    [JsonPropertyName("Icon")] public string IconUrl { get; set; } = "";
    [JsonPropertyName("id")] public string AnimatedAssetId { get; set; } = "";
    [JsonPropertyName("col")] public string[] Colors { get; set; } = [];
    [JsonPropertyName("idx")] public int index { get; set; }
    [JsonPropertyName("storeBg")] public string StoreBg { get; set; } = "";
    [JsonPropertyName("storeIcon")] public string StoreIcon { get; set; } = "";
}
