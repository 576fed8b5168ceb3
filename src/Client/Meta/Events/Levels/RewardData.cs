using System.Text.Json.Serialization;

namespace Client;

/// <summary>What a level brings, to everybody and with the paid track.</summary>
public sealed class RewardData : Data
{
    [JsonPropertyName("free")] public List<string> FreeRewards { get; set; } = [];
    [JsonPropertyName("paid")] public List<string> PaidRewards { get; set; } = [];

    public List<GameElement> GetFreeRewardElements() => GetRewardElements(FreeRewards);
    public List<GameElement> GetPaidRewardElements() => GetRewardElements(PaidRewards);
    public static List<GameElement> GetRewardElements(List<string> ids) => [.. ids.Select(GameElementManager.GetGameElementById).OfType<GameElement>()];
}
