using System.Text.Json.Serialization;

namespace VelMora.Core;

/// <summary>A help page: an image and a text.</summary>
public sealed class GameEventTutorialData
{
    [JsonPropertyName("message")] public string? Message { get; set; }
    [JsonPropertyName("image")] public string? Image { get; set; }
}
