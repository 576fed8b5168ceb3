using System.Text.Json.Serialization;

namespace Client;

/// <summary>Maps divisions, which are counted across all leagues, to their number within the league.</summary>
public sealed class TrophyDivision
{
    [JsonPropertyName("div")] public List<int> division { get; set; } = [];
    [JsonPropertyName("val")] public int value { get; set; }
}
