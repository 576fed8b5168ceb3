using System.Text.Json.Serialization;

namespace Client;

/// <summary>What is promised about the crate that an offer sells.</summary>
public sealed class CustomCrateOfferData
{
    [JsonPropertyName("prob")] public Dictionary<string, ItemDistributionData> ItemDistribution { get; set; } = [];
    [JsonPropertyName("cc")] public int CardCount { get; set; }
    [JsonPropertyName("gc")] public int GoldCount { get; set; }
    [JsonPropertyName("gcc")] public Dictionary<string, int> GuaranteedCards { get; set; } = [];
}
