using System.Text.Json.Serialization;

namespace Client;

/// <summary>One line about a hero, in its own colour.</summary>
public sealed class HeroCharInfo
{
    [JsonPropertyName("info")] public string Info { get; set; } = "";
    [JsonPropertyName("color")] public string Color { get; set; } = "";
}
