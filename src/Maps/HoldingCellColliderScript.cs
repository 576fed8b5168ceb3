using System.Numerics;

namespace Maps;

/// <summary>Finds out whether a place is in the holding cell of the prison. Robbers who are caught there stay where they are.</summary>
public static class HoldingCellColliderScript
{
    public static bool IsInHoldingCell(this MapLayout map, Vector2 place) => map.MazeDoor?.Hold.Contains(place) == true;
}
