using System.Text.Json.Serialization;

namespace Client;

/// <summary>How many times in a row the home screen shows an offer before the next one has its turn.</summary>
public sealed class RepeatableOffer
{
    [JsonPropertyName("id")] public string OfferId { get; set; } = "";
    [JsonPropertyName("count")] public int Count { get; set; }
}
