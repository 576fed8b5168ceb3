using System.Text.Json.Serialization;
using Api;

namespace Client;

/// <summary>Settings for the reward that players get for friends who join.</summary>
public sealed class ReferralSetting
{
    [JsonPropertyName("rew")] public Dictionary<string, object?>? RewardDict { get; set; }
    [JsonPropertyName("hdr")] public string Header { get; set; } = "";
    [JsonPropertyName("max_qty")] public int MaxQuantity { get; set; }
    [JsonPropertyName("disp")] public List<DisplaySetting>? DisplaySettings { get; set; }

    public string? RewardId => RewardDict?.GetValueOrDefault("item") as string;
    public int RewardQuantity => RewardDict?.GetValueOrDefault("qty") is long quantity ? (int)quantity : 1;
    public Reward? ReferralReward => RewardId is { Length: > 0 } item ? new Reward { ItemId = item, Quantity = RewardQuantity } : null;

    /// <summary>Returns the text of a step. In the format, {0} stands for the quantity, {1} for the item and {2} for the maximum.</summary>
    public string GetSubHeader(string subheaderFormat)
    {
        if (subheaderFormat.Length == 0 || RewardId is not { } item) return ScriptLocalization.Get(subheaderFormat);
        return ScriptLocalization.Format(subheaderFormat, RewardQuantity, QZ_UtilityClass.GetCoinsOrGems(item, RewardQuantity), MaxQuantity);
    }

    /// <summary>Message about the reward for a friend who has joined; empty if there is no reward.</summary>
    public string GetNotificationRewardMessage() => QZ_UtilityClass.GetRewardEarnedMessage(RewardId, RewardQuantity);

    /// <summary>The reward as text, such as "15 Gems"; empty if the settings lack the item or its quantity.</summary>
    public string GetRewardMessage() => RewardDict?.GetValueOrDefault("item") is string item && RewardDict.GetValueOrDefault("qty") is long quantity
        ? $"{quantity} {QZ_UtilityClass.GetCoinsOrGems(item, (int)quantity)}"
        : "";
}
