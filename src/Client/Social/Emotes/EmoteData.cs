using System.Text.Json.Serialization;
using Protocol.Rooms;

namespace Client;

/// <summary>A gesture that a player can show.</summary>
public sealed class EmoteData : Data
{
    [JsonPropertyName("id")] public string Id { get; set; } = "";
    [JsonPropertyName("sort")] public int Sort { get; set; }
    [JsonPropertyName("nm")] public string Name { get; set; } = "";
    [JsonPropertyName("ds")] public string Description { get; set; } = "";
    [JsonPropertyName("anim")] public string AnimName { get; set; } = "";
    [JsonPropertyName("img")] public string Image { get; set; } = "";

    /// <summary>Every player has it.</summary>
    [JsonPropertyName("idef")] public bool IsDefault { get; set; }

    public string GetAnimationName(PlayerRole role, bool isAlive) => $"{GetAnimPrefix(role, isAlive)}_{AnimName}";

    public static string GetAnimPrefix(PlayerRole role, bool isAlive) => !isAlive ? "ghost" : role == PlayerRole.DEVIL ? "devil" : "pumble";
}
