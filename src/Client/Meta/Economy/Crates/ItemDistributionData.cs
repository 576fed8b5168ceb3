using System.Text.Json.Serialization;

namespace Client;

/// <summary>Share of one rarity in the contents of a crate, as a fraction of 1.</summary>
public sealed class ItemDistributionData
{
    [JsonPropertyName("dis")] public float Distribution { get; set; }

    // As floats, 0.53 times 100 would be cut off to 52.
    [JsonIgnore] public int DistributionAsPercent => (int)((decimal)Distribution * 100);
}
