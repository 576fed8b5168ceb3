using System.Text.Json.Serialization;

namespace Server;

/// <summary>
/// A value that an upgrade changes. The target is "p" for the hero's first weapon, "s" for the second, and anything else for the hero.
/// </summary>
public sealed record UpgradeMod(
    [property: JsonPropertyName("mid")] string Id,
    [property: JsonPropertyName("attp")] string? Target,
    [property: JsonPropertyName("va")] double Value);
