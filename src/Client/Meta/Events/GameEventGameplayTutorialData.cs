using System.Text.Json.Serialization;

namespace VelMora.Core;

/// <summary>
/// A hint that is shown during a match. <see cref="MaxShowCount"/> only limits how often <see cref="GameEventGamePlayTutorial.TutorialMessages"/> are shown.
/// Hints on power-ups ignore it.
/// </summary>
public sealed class GameEventGameplayTutorialData
{
    [JsonPropertyName("type")] public string? Type { get; set; }
    [JsonPropertyName("title")] public string? Title { get; set; }
    [JsonPropertyName("message")] public string? Message { get; set; }
    [JsonPropertyName("equipMessage")] public string? EquipMessage { get; set; }
    [JsonPropertyName("show")] public bool Show { get; set; }
    [JsonPropertyName("maxShowCount")] public int MaxShowCount { get; set; }
}
