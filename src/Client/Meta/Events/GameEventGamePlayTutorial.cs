using System.Text.Json.Serialization;

namespace VelMora.Core;

/// <summary>What a player is told while he plays the event.</summary>
public sealed class GameEventGamePlayTutorial
{
    [JsonPropertyName("powerUpTutorials")] public List<GameEventGameplayTutorialData>? PowerUpTutorials { get; set; }
    [JsonPropertyName("tutorialMessages")] public List<GameEventGameplayTutorialData>? TutorialMessages { get; set; }
}
