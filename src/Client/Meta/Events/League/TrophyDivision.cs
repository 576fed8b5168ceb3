using System.Text.Json.Serialization;

namespace Client;

/// <summary>A division's number within its league, and all divisions with this number, counted across the leagues.</summary>
public sealed class TrophyDivision
{
    [JsonPropertyName("div")] public List<int> division { get; set; } = [];
    [JsonPropertyName("val")] public int value { get; set; }
}
