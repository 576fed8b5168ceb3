using System.Numerics;

namespace Maps;

/// <summary>A loot box. Tier 0 is bronze, 1 silver and 2 gold.</summary>
public sealed class MapLootbox
{
    public Vector2 At { get; init; }
    public int Tier { get; init; }
    /// <summary>Box that players can't walk through until the loot box is opened.</summary>
    public MapBox Solid => new(At.X - 0.75f, At.Y, 1.5f, 0.75f);
}
