using Maps;

namespace Client;

/// <summary>Finds paths on a map.</summary>
public static class NavMeshHelper
{
    /// <summary>Finds a path that leads all the way to the target. If there is none, returns false and an empty path.</summary>
    /// <param name="sampleDistance">How far start and target may be from the walkable area, in units.</param>
    public static bool CalculatePath(this MapLayout? map, Vector2 startPoint, Vector2 targetPoint, List<Vector2> validPath, float sampleDistance = 10)
    {
        if (map?.Walk.Find(startPoint, targetPoint, validPath, sampleDistance) == PathKind.Complete) return true;
        validPath.Clear();
        return false;
    }
}
