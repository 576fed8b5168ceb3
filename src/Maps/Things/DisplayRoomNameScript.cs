using System.Numerics;
using System.Text.Json.Serialization;

namespace Maps;

/// <summary>A room that has a number.</summary>
public sealed class DisplayRoomNameScript
{
    [JsonPropertyName("id")] public int eRoomId { get; init; }
    public string Name { get; init; } = "";
    public MapShape[] Area { get; init; } = [];
    public Vector2 Label { get; init; }
    public Vector2 Icons { get; init; }
}
