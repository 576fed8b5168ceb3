using Client;

namespace Quorrels.AI;

/// <summary>Chooses by chance among the few places of a list that are nearest to him, or to where the storm will end.</summary>
public sealed class NodeSetNearestPointInList : TreeTask
{
    public static readonly Vector2 Invalid = new(-10000, -10000);

    public SharedVector2List pointOfInterestList = new();
    public SharedPwInputController pyInputcontroller = new();
    public SharedVariable<Vector2> NearestPointCalculated = new();
    /// <summary>Only places that stay safe.</summary>
    public bool CheckInStorm;
    /// <summary>Only places that the next wave will take.</summary>
    public bool CheckInDangerZone;
    public int NearestRandomRange;

    public static Vector2 Choose(IEnumerable<Vector2> points, Vector2 center, int among) =>
        points.OrderBy(point => Vector2.DistanceSquared(point, center)).Take(Math.Max(1, among)).ToList() is { Count: > 0 } nearest
            ? nearest[App.Random.Next(nearest.Count)]
            : Invalid;

    public override void OnStart()
    {
        var (storm, points) = (new AIDataStorm(), pointOfInterestList.Value);
        NearestPointCalculated.Value =
            CheckInDangerZone ? Choose(points.Where(storm.IsNotInStormNotInSafezone), storm.StormStoppingCenter, NearestRandomRange)
            : CheckInStorm ? Choose(points.Where(storm.IsInSafeZone), storm.StormStoppingCenter, NearestRandomRange)
            : Choose(points, pyInputcontroller.Value!.Node.WorldPosition, NearestRandomRange);
    }

    public override TreeStatus OnUpdate() => NearestPointCalculated.Value == Invalid ? TreeStatus.Failure : TreeStatus.Success;
}
