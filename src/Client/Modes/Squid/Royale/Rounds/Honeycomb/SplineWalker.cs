namespace SR_MiniTasks.CookieCarve;

public enum SplineWalkerMode { Once, Loop, PingPong }

/// <summary>Moves its node along a spline.</summary>
public sealed class SplineWalker : Component
{
    [Field] BezierSpline spline = null!;

    /// <summary>Seconds from one end to the other.</summary>
    [Field] float duration = 1;
    [Field] bool lookForward;
    [Field] SplineWalkerMode mode;

    bool goingForward = true;

    /// <summary>Position on the spline, from 0 to 1.</summary>
    public float progress { get; private set; }

    /// <summary>Begins anew whenever the node is shown.</summary>
    protected override void OnEnabled()
    {
        progress = 0;
        goingForward = true;
    }

    protected override void OnFrame()
    {
        float step = Clock.Delta / duration;
        progress += goingForward ? step : -step;
        if (progress > 1)
        {
            goingForward = mode != SplineWalkerMode.PingPong;
            progress = mode switch
            {
                SplineWalkerMode.Once => 1,
                SplineWalkerMode.Loop => progress - 1,
                _ => 2 - progress,
            };
        }
        else if (progress < 0)
        {
            progress = -progress;
            goingForward = true;
        }
        Node.WorldPosition = spline.GetPoint(progress);
        if (!lookForward) return;
        var ahead = spline.GetDirection(progress);
        Node.Angle = float.RadiansToDegrees(MathF.Atan2(ahead.Y, ahead.X));
    }
}
