using Client;

namespace Quorrels.AI;

/// <summary>The storm as a bot sees it: where it is now, and where it will stop.</summary>
public sealed class AIDataStorm
{
    public AIDataStorm() => RecomputeStormData();

    public Vector2 StormCenter { get; private set; }
    public float StormRadius { get; private set; }
    public float StormStartingRadius { get; private set; }
    public int StormNumber { get; private set; }
    public Vector2 StormStoppingCenter { get; private set; }
    /// <summary>0: there is no next circle.</summary>
    public float StormStoppingRadius { get; private set; }
    public bool IsStormShrinking => StormRadius < StormStartingRadius;

    public void RecomputeStormData()
    {
        if (StormHandler.Instance is not { } handler || handler.GetStormDataForAi() is not { } storm) return;
        // the room tells where a wave began; the circle moves on from there
        (StormCenter, StormRadius) = (handler.currentCenter, handler.GetStormCurrentRadiusForAI());
        (StormNumber, StormStartingRadius) = (storm.WaveNumber, (float)storm.StartingRadius);
        (StormStoppingCenter, StormStoppingRadius) = (handler.EndingCenter(), (float)handler.GetEndingRadius());
    }

    public bool IsPointInStorm(Vector2 point)
    {
        RecomputeStormData();
        return StormRadius <= Vector2.Distance(StormCenter, point);
    }

    public bool IsInSafeZone(Vector2 point)
    {
        RecomputeStormData();
        return StormStoppingRadius == 0 || Vector2.Distance(StormStoppingCenter, point) < StormStoppingRadius;
    }

    public bool IsNotInStormNotInSafezone(Vector2 point) => !IsPointInStorm(point) && !IsInSafeZone(point);
}
