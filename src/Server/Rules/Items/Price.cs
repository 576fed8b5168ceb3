using System.Text.Json.Serialization;

namespace Server;

/// <summary>An amount of one currency.</summary>
public sealed record Price([property: JsonPropertyName("c")] string Currency, [property: JsonPropertyName("v")] double Amount);
