using System.Text.Json.Serialization;

namespace Client;

/// <summary>Exchange rate of pets for pods: <see cref="InputQuantity"/> pets for <see cref="OutputQuantity"/> pods.</summary>
public sealed class ExchangeData : Data
{
    [JsonPropertyName("i")] public int InputQuantity { get; set; }
    [JsonPropertyName("o")] public int OutputQuantity { get; set; }
}
