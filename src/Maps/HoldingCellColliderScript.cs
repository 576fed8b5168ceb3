using System.Numerics;

namespace Maps;

/// <summary>The holding cell. Whoever is caught in there already stays where he is.</summary>
public static class HoldingCellColliderScript
{
    public static bool IsInHoldingCell(this MapLayout map, Vector2 place) => map.MazeDoor?.Hold.Contains(place) == true;
}
