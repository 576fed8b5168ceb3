using System.Text.Json.Serialization;

namespace Client;

/// <summary>
/// Divisions that have the same number within their leagues. <see cref="value"/> is that number. <see cref="division"/> lists the divisions, counted
/// from 0 across all leagues.
/// </summary>
public sealed class TrophyDivision
{
    [JsonPropertyName("div")] public List<int> division { get; set; } = [];
    [JsonPropertyName("val")] public int value { get; set; }
}
