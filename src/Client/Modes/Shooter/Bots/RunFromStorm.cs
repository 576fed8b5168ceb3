/*
 * Picks one random spot in the storm's ending circle in `OnStart`, then runs there for as long as
 * `IsInDanger` holds.
 */
namespace Client;

/// <summary>Runs into the circle that stays safe, in time.</summary>
public sealed class RunFromStorm : BotTask
{
    const float kMargin = 4, kInside = 0.6f;

    Vector2 mPlace;

    /// <summary>Seconds before the storm moves at which he begins to think of it.</summary>
    public float Early { get; set; } = 6;

    public override void OnStart()
    {
        if (StormHandler.Instance is not { } storm) return;
        // An ending radius of 20 gives 12, which keeps the spot well off the edge.
        float radius = MathF.Max(1, (float)storm.GetEndingRadius() * kInside);
        var (sin, cos) = MathF.SinCos(Chance(0, MathF.Tau));
        // The square root spreads the spots evenly over the disc. Without it they would crowd
        // around the centre.
        mPlace = storm.EndingCenter() + new Vector2(cos, sin) * radius * MathF.Sqrt(Chance(0, 1));
        if (Map is { } map && map.Walk.Nearest(mPlace, 20, Place) is { } free) mPlace = free;
    }

    public override TreeStatus OnUpdate()
    {
        if (StormHandler.Instance is not { CurrentWave: not null } storm || !IsInDanger(storm)) return TreeStatus.Failure;
        GoTo(mPlace);
        return TreeStatus.Running;
    }

    bool IsInDanger(StormHandler storm)
    {
        if (Vector2.Distance(Place, storm.currentCenter) > storm.currentRadius - kMargin) return true;
        // A missing timer counts as soon. `TimeLeft` is in milliseconds, so 6 seconds are compared
        // as 6000.
        bool soon = storm.CoolDownTimer is not { } wait || wait.TimeLeft < Early * 1000;
        return soon && Vector2.Distance(Place, storm.EndingCenter()) > storm.GetEndingRadius() - 1;
    }
}
