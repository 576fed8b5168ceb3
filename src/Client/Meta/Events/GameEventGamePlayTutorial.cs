using System.Text.Json.Serialization;

namespace VelMora.Core;

/// <summary>Hints that are shown during matches of a game event.</summary>
public sealed class GameEventGamePlayTutorial
{
    [JsonPropertyName("powerUpTutorials")] public List<GameEventGameplayTutorialData>? PowerUpTutorials { get; set; }
    [JsonPropertyName("tutorialMessages")] public List<GameEventGameplayTutorialData>? TutorialMessages { get; set; }
}
