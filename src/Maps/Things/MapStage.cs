using System.Numerics;

namespace Maps;

/// <summary>Where the stage of a round stands in the world.</summary>
public sealed class MapStage
{
    public string Name { get; init; } = "";
    public Vector2 At { get; init; }
}
