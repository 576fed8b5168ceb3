using System.Text.Json.Serialization;

namespace Client;

/// <summary>A line of text about a hero, with its colour.</summary>
public sealed class HeroCharInfo
{
    [JsonPropertyName("info")] public string Info { get; set; } = "";
    [JsonPropertyName("color")] public string Color { get; set; } = "";
}
