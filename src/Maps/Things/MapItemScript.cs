using System.Numerics;
using System.Text.Json.Serialization;

namespace Maps;

/// <summary>Where a thing to be found may lie.</summary>
public sealed class MapItemScript
{
    [JsonPropertyName("id")] public int LocationId { get; init; }
    public int Room { get; init; }
    public Vector2 At { get; init; }
}
