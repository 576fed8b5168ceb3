using System.Text.Json.Serialization;

namespace Client;

/// <summary>A level of the season pass: from which points to which.</summary>
public sealed record BattlePassLevel([property: JsonPropertyName("lv")] int Level, [property: JsonPropertyName("sp")] int StartPoints, [property: JsonPropertyName("ep")] int EndPoints);
