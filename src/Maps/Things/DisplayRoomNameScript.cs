using System.Numerics;
using System.Text.Json.Serialization;

namespace Maps;

/// <summary>A room of a map, with the positions of its name and of player icons on map screens.</summary>
public sealed class DisplayRoomNameScript
{
    [JsonPropertyName("id")] public int eRoomId { get; init; }
    public string Name { get; init; } = "";
    public MapShape[] Area { get; init; } = [];
    public Vector2 Label { get; init; }
    public Vector2 Icons { get; init; }
}
