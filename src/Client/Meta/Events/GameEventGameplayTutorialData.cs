using System.Text.Json.Serialization;

namespace VelMora.Core;

/// <summary>A hint that is shown during a match.</summary>
public sealed class GameEventGameplayTutorialData
{
    [JsonPropertyName("type")] public string? Type { get; set; }
    [JsonPropertyName("title")] public string? Title { get; set; }
    [JsonPropertyName("message")] public string? Message { get; set; }
    [JsonPropertyName("equipMessage")] public string? EquipMessage { get; set; }
    [JsonPropertyName("show")] public bool Show { get; set; }
    /// <summary>Number of times that the hint may be shown. Those in <see cref="GameEventGamePlayTutorial.PowerUpTutorials"/> ignore it.</summary>
    [JsonPropertyName("maxShowCount")] public int MaxShowCount { get; set; }
}
