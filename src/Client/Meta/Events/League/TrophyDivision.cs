using System.Text.Json.Serialization;

namespace Client;

/// <summary>What some divisions of the trophy league are worth.</summary>
public sealed class TrophyDivision
{
    [JsonPropertyName("div")] public List<int> division { get; set; } = [];
    [JsonPropertyName("val")] public int value { get; set; }
}
