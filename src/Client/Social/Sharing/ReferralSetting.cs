using System.Text.Json.Serialization;
using Api;

namespace Client;

/// <summary>What a player gets for bringing friends.</summary>
public sealed class ReferralSetting
{
    [JsonPropertyName("rew")] public Dictionary<string, object?>? RewardDict { get; set; }
    [JsonPropertyName("hdr")] public string Header { get; set; } = "";
    [JsonPropertyName("max_qty")] public int MaxQuantity { get; set; }
    [JsonPropertyName("disp")] public List<DisplaySetting>? DisplaySettings { get; set; }

    public string? RewardId => RewardDict?.GetValueOrDefault("item") as string;
    public int RewardQuantity => RewardDict?.GetValueOrDefault("qty") is long quantity ? (int)quantity : 1;
    public Reward? ReferralReward => RewardId is { Length: > 0 } item ? new Reward { ItemId = item, Quantity = RewardQuantity } : null;

    /// <summary>A step's words: {0} how much, {1} of what, {2} how much at most.</summary>
    public string GetSubHeader(string subheaderFormat) => subheaderFormat.Length == 0 || RewardId is not { } item
        ? ScriptLocalization.Get(subheaderFormat)
        : ScriptLocalization.Format(subheaderFormat, RewardQuantity, QZ_UtilityClass.GetCoinsOrGems(item, RewardQuantity), MaxQuantity);

    /// <summary>What he gets for a friend who has come; empty when there is nothing to get.</summary>
    public string GetNotificationRewardMessage() => QZ_UtilityClass.GetRewardEarnedMessage(RewardId, RewardQuantity);

    /// <summary>Such as "15 Gems"; empty when there is nothing to get.</summary>
    public string GetRewardMessage() => RewardDict?.GetValueOrDefault("item") is string item && RewardDict.GetValueOrDefault("qty") is long quantity
        ? $"{quantity} {QZ_UtilityClass.GetCoinsOrGems(item, (int)quantity)}"
        : "";
}
