using System.Text.Json.Serialization;

namespace Client;

/// <summary>Lists the divisions that have the number <see cref="value"/> within their league. The list counts from 0 across all leagues.</summary>
public sealed class TrophyDivision
{
    [JsonPropertyName("div")] public List<int> division { get; set; } = [];
    [JsonPropertyName("val")] public int value { get; set; }
}
