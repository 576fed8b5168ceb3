using Client;

namespace Quorrels.AI;

/// <summary>Chooses a random point near another one. If the point is outside the next circle of the storm or near its edge, moves it further in.</summary>
public sealed class NodeSetRandomSafePoint : TreeTask
{
    const float kSafeShare = 0.7f, kSearchRadius = 20;

    public SharedAiDataStorm storm = new();
    public SharedVariable<Vector2> around = new();
    public SharedVariable<Vector2> point = new();
    public float radius = 10;

    public override void OnStart()
    {
        var (sin, cos) = MathF.SinCos(Util.GetRandomNumber(0, MathF.Tau));
        var place = around.Value + new Vector2(cos, sin) * radius * Util.GetRandomNumber(0.4f, 1);
        storm.Value.RecomputeStormData();
        var center = storm.Value.StormStoppingCenter;
        float safeRadius = storm.Value.StormStoppingRadius * kSafeShare;
        bool hasNextCircle = safeRadius > 0;
        if (hasNextCircle && Vector2.Distance(place, center) > safeRadius)
        {
            var direction = Vector2.Normalize(place - center);
            place = center + direction * safeRadius * Util.GetRandomNumber(0.5f, 1);
        }
        point.Value = BotSenses.Map?.Walk.Nearest(place, kSearchRadius, reachableFrom: Node.WorldPosition) ?? place;
    }
}
