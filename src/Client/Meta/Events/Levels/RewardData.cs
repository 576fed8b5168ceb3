using System.Text.Json.Serialization;

namespace Client;

/// <summary>The items that a level unlocks: free rewards, and items that can be bought from then on.</summary>
public sealed class RewardData : Data
{
    [JsonPropertyName("free")] public List<string> FreeRewards { get; set; } = [];
    [JsonPropertyName("paid")] public List<string> PaidRewards { get; set; } = [];

    public List<GameElement> GetFreeRewardElements() => GetRewardElements(FreeRewards);
    public List<GameElement> GetPaidRewardElements() => GetRewardElements(PaidRewards);
    public static List<GameElement> GetRewardElements(List<string> ids) => [.. ids.Select(GameElementManager.GetGameElementById).OfType<GameElement>()];
}
