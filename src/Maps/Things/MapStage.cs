using System.Numerics;

namespace Maps;

/// <summary>Position of the stage of a playground round on the island.</summary>
public sealed class MapStage
{
    public string Name { get; init; } = "";
    public Vector2 At { get; init; }
}
