using System.Numerics;

namespace Maps;

/// <summary>A box with loot: bronze, silver or gold.</summary>
public sealed class MapLootbox
{
    public Vector2 At { get; init; }
    public int Tier { get; init; }
    /// <summary>Stops steps until the box is opened.</summary>
    public MapBox Solid => new(At.X - 0.75f, At.Y, 1.5f, 0.75f);
}
