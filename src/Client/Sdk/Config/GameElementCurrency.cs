/*
 * Maps JSON keys c and v; missing ones leave an empty type and 0.
 */
using System.Text.Json.Serialization;

namespace Client;

/// <summary>A price in one currency.</summary>
public sealed class GameElementCurrency
{
    [JsonPropertyName("c")] public string Type { get; set; } = "";
    [JsonPropertyName("v")] public double Value { get; set; }
}
