using System.Text.Json.Serialization;

namespace Client;

/// <summary>Contents promised for a crate, also for one in an offer: numbers of cards and gold, and the chance of each rarity.</summary>
public class CustomCrateOfferData
{
    [JsonPropertyName("prob")] public Dictionary<string, ItemDistributionData> ItemDistribution { get; set; } = [];
    [JsonPropertyName("cc")] public int CardCount { get; set; }
    [JsonPropertyName("gc")] public int GoldCount { get; set; }
    [JsonPropertyName("gcc")] public Dictionary<string, int> GuaranteedCards { get; set; } = [];
}
