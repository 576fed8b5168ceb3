using System.Text.Json.Serialization;

namespace Client;

/// <summary>Gives divisions, which are counted across all leagues, their number within the league.</summary>
public sealed class TrophyDivision
{
    [JsonPropertyName("div")] public List<int> division { get; set; } = [];
    [JsonPropertyName("val")] public int value { get; set; }
}
