using System.Text.Json.Serialization;

namespace Client;

/// <summary>A level of the season pass: from which points to which, and what it gives.</summary>
public sealed record BattlePassLevelInfo
{
    [JsonPropertyName("lv")] public int Level { get; init; }
    [JsonPropertyName("sp")] public int StartPoints { get; init; }
    [JsonPropertyName("ep")] public int EndPoints { get; init; }
    [JsonPropertyName("ml")] public bool Milestone { get; init; }
    /// <summary>Its picture, less the number of the level.</summary>
    [JsonPropertyName("mlurl")] public string MilestoneUrl { get; init; } = "";

    /// <summary>The address of a film about it.</summary>
    [JsonPropertyName("wmlurl")] public string WebMilestoneUrl { get; init; } = "";
    [JsonPropertyName("rwd")] public Dictionary<string, List<BattlePassLevelReward>> Rewards { get; init; } = [];

    public BattlePassLevelReward? GetReward(BattlePassTierType tier) =>
        Rewards.GetValueOrDefault(tier == BattlePassTierType.FREE ? "0" : "1")?.FirstOrDefault();
}
