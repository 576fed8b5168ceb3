using System.Text.Json.Serialization;

namespace Client;

/// <summary>A level of the season pass: its range of points, and its rewards.</summary>
public sealed record BattlePassLevelInfo
{
    [JsonPropertyName("lv")] public int Level { get; init; }
    [JsonPropertyName("sp")] public int StartPoints { get; init; }
    [JsonPropertyName("ep")] public int EndPoints { get; init; }
    [JsonPropertyName("ml")] public bool Milestone { get; init; }
    /// <summary>Name of the image for the milestone, without the number of the level.</summary>
    [JsonPropertyName("mlurl")] public string MilestoneUrl { get; init; } = "";

    /// <summary>Video for buyers of the golden pass: a web address, or "pass" for a slide show. Only the first level's video is used.</summary>
    [JsonPropertyName("wmlurl")] public string WebMilestoneUrl { get; init; } = "";
    [JsonPropertyName("rwd")] public Dictionary<string, List<BattlePassLevelReward>> Rewards { get; init; } = [];

    public BattlePassLevelReward? GetReward(BattlePassTierType tier) =>
        Rewards.GetValueOrDefault(tier == BattlePassTierType.FREE ? "0" : "1")?.FirstOrDefault();
}
