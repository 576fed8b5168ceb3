/*
 * Describes one emote as read from JSON and builds the name of its animation from the player's
 * role and state.
 */
using System.Text.Json.Serialization;
using Protocol.Rooms;

namespace Client;

/// <summary>Configuration of an emote.</summary>
public sealed class EmoteData : Data
{
    [JsonPropertyName("id")] public string Id { get; set; } = "";
    [JsonPropertyName("sort")] public int Sort { get; set; }
    [JsonPropertyName("nm")] public string Name { get; set; } = "";
    [JsonPropertyName("ds")] public string Description { get; set; } = "";
    [JsonPropertyName("anim")] public string AnimName { get; set; } = "";
    [JsonPropertyName("img")] public string Image { get; set; } = "";

    /// <summary>True for the emotes that players have on their wheel at first.</summary>
    [JsonPropertyName("idef")] public bool IsDefault { get; set; }

    /// <summary>
    /// With the AnimName "wave", a living devil gets "devil_wave" and any dead player "ghost_wave".
    /// </summary>
    public string GetAnimationName(PlayerRole role, bool isAlive) => $"{GetAnimPrefix(role, isAlive)}_{AnimName}";

    public static string GetAnimPrefix(PlayerRole role, bool isAlive)
    {
        // Death is checked before the role, so a dead devil doesn't get the devil prefix.
        if (!isAlive) return "ghost";
        return role == PlayerRole.DEVIL ? "devil" : "pumble";
    }
}
