using System.Text.Json.Serialization;

namespace Server;

/// <summary>What a step changes, and on which weapon: "p" the first, "s" the second, else the hero himself.</summary>
public sealed record UpgradeMod(
    [property: JsonPropertyName("mid")] string Id,
    [property: JsonPropertyName("attp")] string? Target,
    [property: JsonPropertyName("va")] double Value);
