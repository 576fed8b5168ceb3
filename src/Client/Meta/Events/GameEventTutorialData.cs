using System.Text.Json.Serialization;

namespace VelMora.Core;

/// <summary>One help page: a picture and a sentence.</summary>
public sealed class GameEventTutorialData
{
    [JsonPropertyName("message")] public string? Message { get; set; }
    [JsonPropertyName("image")] public string? Image { get; set; }
}
