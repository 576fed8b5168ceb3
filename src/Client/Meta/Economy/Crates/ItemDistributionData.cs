using System.Text.Json.Serialization;

namespace Client;

/// <summary>The share of one rarity among the things in a crate.</summary>
public sealed class ItemDistributionData
{
    [JsonPropertyName("dis")] public float Distribution { get; set; }

    [JsonIgnore] public int DistributionAsPercent => (int)((decimal)Distribution * 100);
}
