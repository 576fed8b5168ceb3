using System.Text.Json.Serialization;

namespace Client;

/// <summary>What is promised about a crate, also about one that an offer brings: cards and gold, and how good they are.</summary>
public class CustomCrateOfferData
{
    [JsonPropertyName("prob")] public Dictionary<string, ItemDistributionData> ItemDistribution { get; set; } = [];
    [JsonPropertyName("cc")] public int CardCount { get; set; }
    [JsonPropertyName("gc")] public int GoldCount { get; set; }
    [JsonPropertyName("gcc")] public Dictionary<string, int> GuaranteedCards { get; set; } = [];
}
