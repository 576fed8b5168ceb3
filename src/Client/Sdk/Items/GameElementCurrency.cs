/*
 * Carries one price in JSON under names taken from constants; fields that are missing there stay
 * "" and 0.
 */
using System.Text.Json.Serialization;

namespace Client;

/// <summary>A price in one currency.</summary>
public sealed class GameElementCurrency
{
    [JsonPropertyName(GameElementJsonFields.CurrencyFields.CurrencyType)] public string Type { get; set; } = "";
    [JsonPropertyName(GameElementJsonFields.CurrencyFields.CurrencyValue)] public double Value { get; set; }
}
