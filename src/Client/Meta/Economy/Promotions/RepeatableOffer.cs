using System.Text.Json.Serialization;

namespace Client;

/// <summary>How often an offer may be bought.</summary>
public sealed class RepeatableOffer
{
    [JsonPropertyName("id")] public string OfferId { get; set; } = "";
    [JsonPropertyName("count")] public int Count { get; set; }
}
