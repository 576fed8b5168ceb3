using System.Numerics;
using System.Text.Json.Serialization;

namespace Maps;

/// <summary>A place where an item to collect may lie.</summary>
public sealed class MapItemScript
{
    [JsonPropertyName("id")] public int LocationId { get; init; }
    public int Room { get; init; }
    public Vector2 At { get; init; }
}
