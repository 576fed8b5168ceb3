using Client;

namespace Quorrels.AI;

/// <summary>The storm as bots know it: the present circle, and the one at which it will stop.</summary>
public sealed class AIDataStorm
{
    public AIDataStorm() => RecomputeStormData();

    public Vector2 StormCenter { get; private set; }
    public float StormRadius { get; private set; }
    public float StormStartingRadius { get; private set; }
    public int StormNumber { get; private set; }
    public Vector2 StormStoppingCenter { get; private set; }
    /// <summary>Radius of the next circle in units; 0 if there is none.</summary>
    public float StormStoppingRadius { get; private set; }
    public bool IsStormShrinking => StormRadius < StormStartingRadius;

    public void RecomputeStormData()
    {
        if (StormHandler.Instance is not { } handler || handler.GetStormDataForAi() is not { } storm) return;
        // The room has sent the circle with which the wave began. The handler calculates the present one.
        StormCenter = handler.currentCenter;
        StormRadius = handler.GetStormCurrentRadiusForAI();
        StormNumber = storm.WaveNumber;
        StormStartingRadius = (float)storm.StartingRadius;
        StormStoppingCenter = handler.EndingCenter();
        StormStoppingRadius = (float)handler.GetEndingRadius();
    }

    /// <summary>Whether the storm has reached the point. In matches without a storm, this is true for all points.</summary>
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
