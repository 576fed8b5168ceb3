/*
 * Holds one tier as read from JSON; IQLevelData searches these by points, tier number or unlocked
 * item.
 */
using System.Text.Json.Serialization;

namespace Client;

/// <summary>A tier of IQ points and what it unlocks.</summary>
public sealed class IQLevel
{
    [JsonPropertyName("lo")] public int fromValue { get; set; }
    /// <summary>
    /// Inclusive when a tier is looked up, but exclusive in IsItemUnlocked.
    /// </summary>
    [JsonPropertyName("hi")] public int toValue { get; set; }
    [JsonPropertyName("tier")] public int tier { get; set; }
    [JsonPropertyName("ui")] public List<string> unlockItemIds { get; set; } = [];
    [JsonPropertyName("ri")] public List<string> rewardItemIds { get; set; } = [];
}
