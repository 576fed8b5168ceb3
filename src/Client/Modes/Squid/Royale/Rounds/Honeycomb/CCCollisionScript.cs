namespace SR_MiniTasks.CookieCarve;

/// <summary>An edge of the groove, or its end: knows whether the pin has strayed, and for how long.</summary>
public sealed class CCCollisionScript(ColliderType type, Vector2[] corners)
{
    const float kForgiven = 0.2f, kTick = 0.08f;

    float mNextPenalty;

    /// <summary>The pin is where it does not belong; at the end, it is where it should be.</summary>
    public bool IsTouched { get; private set; }

    /// <summary>Every frame while the pin carves. Returns how often it has to pay for being astray.</summary>
    public int Touch(Vector2 pin)
    {
        bool wasTouched = IsTouched;
        IsTouched = Contains(pin) != (type == ColliderType.Outer);
        if (!IsTouched || type == ColliderType.Finish) return 0;
        // who only grazes the inner edge is forgiven
        if (!wasTouched) mNextPenalty = type == ColliderType.Inner ? kForgiven : 0;
        else mNextPenalty -= Clock.Delta;
        int penalties = 0;
        for (; mNextPenalty <= 0; mNextPenalty += kTick) penalties++;
        return penalties;
    }

    bool Contains(Vector2 at)
    {
        bool isInside = false;
        for (int i = 0, j = corners.Length - 1; i < corners.Length; j = i++)
        {
            var (a, b) = (corners[i], corners[j]);
            if ((a.Y > at.Y) != (b.Y > at.Y) && at.X < (b.X - a.X) * (at.Y - a.Y) / (b.Y - a.Y) + a.X) isInside = !isInside;
        }
        return isInside;
    }
}
