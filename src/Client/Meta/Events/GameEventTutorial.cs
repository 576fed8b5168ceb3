using System.Text.Json.Serialization;

namespace VelMora.Core;

/// <summary>Help pages and hints of a game event.</summary>
public sealed class GameEventTutorial
{
    [JsonPropertyName("title")] public string? Title { get; set; }
    [JsonPropertyName("tutorialData")] public List<GameEventTutorialData>? Tutorial { get; set; }
    [JsonPropertyName("gamePlayTutorial")] public GameEventGamePlayTutorial? GameplayTutorial { get; set; }
}
