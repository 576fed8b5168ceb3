using Maps;

namespace Client;

/// <summary>Asks a map for ways that lead all the way.</summary>
public static class NavMeshHelper
{
    /// <summary>False, and no way at all, when the target can't be reached.</summary>
    /// <param name="sampleDistance">How far off the ground the ends may lie.</param>
    public static bool CalculatePath(this MapLayout? map, Vector2 startPoint, Vector2 targetPoint, List<Vector2> validPath, float sampleDistance = 10)
    {
        if (map?.Walk.Find(startPoint, targetPoint, validPath, sampleDistance) == PathKind.Complete) return true;
        validPath.Clear();
        return false;
    }
}
