using System.Text.Json.Serialization;

namespace Client;

/// <summary>How many pets are given for how many pods.</summary>
public sealed class ExchangeData : Data
{
    [JsonPropertyName("i")] public int InputQuantity { get; set; }
    [JsonPropertyName("o")] public int OutputQuantity { get; set; }
}
