using Client;

namespace Quorrels.AI;

/// <summary>
/// Chooses at random among the points of a list that are nearest to the bot. If one of the two storm options is set, chooses among those nearest to the
/// centre of the storm's next circle instead.
/// </summary>
public sealed class NodeSetNearestPointInList : TreeTask
{
    public static readonly Vector2 Invalid = new(-10000, -10000);

    public SharedVector2List pointOfInterestList = new();
    public SharedPwInputController pyInputcontroller = new();
    public SharedVariable<Vector2> NearestPointCalculated = new();
    /// <summary>True to choose only among points inside the next circle of the storm.</summary>
    public bool CheckInStorm;
    /// <summary>True to choose only among points that the storm hasn't reached yet, but that are outside its next circle.</summary>
    public bool CheckInDangerZone;
    /// <summary>Number of nearest points among which the task chooses.</summary>
    public int NearestRandomRange;

    public static Vector2 Choose(IEnumerable<Vector2> points, Vector2 center, int among)
    {
        var nearest = points.OrderBy(point => Vector2.DistanceSquared(point, center)).Take(Math.Max(1, among)).ToList();
        return nearest.Count > 0 ? nearest[App.Random.Next(nearest.Count)] : Invalid;
    }

    public override void OnStart()
    {
        var storm = new AIDataStorm();
        var points = pointOfInterestList.Value;
        NearestPointCalculated.Value = (CheckInDangerZone, CheckInStorm) switch
        {
            (true, _) => Choose(points.Where(storm.IsNotInStormNotInSafezone), storm.StormStoppingCenter, NearestRandomRange),
            (_, true) => Choose(points.Where(storm.IsInSafeZone), storm.StormStoppingCenter, NearestRandomRange),
            _ => Choose(points, pyInputcontroller.Value!.Node.WorldPosition, NearestRandomRange),
        };
    }

    public override TreeStatus OnUpdate() => NearestPointCalculated.Value == Invalid ? TreeStatus.Failure : TreeStatus.Success;
}
