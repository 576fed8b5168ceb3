using System.Numerics;

namespace Maps;

/// <summary>Knows the holding cell of the prison. Robbers who are caught in there aren't moved to another cell.</summary>
public static class HoldingCellColliderScript
{
    public static bool IsInHoldingCell(this MapLayout map, Vector2 place) => map.MazeDoor?.Hold.Contains(place) == true;
}
