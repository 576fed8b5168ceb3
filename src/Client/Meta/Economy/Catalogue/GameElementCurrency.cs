using System.Globalization;
using System.Text.Json.Serialization;

namespace Client;

/// <summary>A price in one currency.</summary>
public sealed class GameElementCurrency
{
    [JsonPropertyName(GameElementJsonFields.CurrencyFields.CurrencyType)] public string Type { get; set; } = "";
    [JsonPropertyName(GameElementJsonFields.CurrencyFields.CurrencyValue)] public double Value { get; set; }

    /// <summary>Formats a price as a whole number, rounded up.</summary>
    public static string RoundUp(double price) => Math.Ceiling(price).ToString(CultureInfo.InvariantCulture);
}
