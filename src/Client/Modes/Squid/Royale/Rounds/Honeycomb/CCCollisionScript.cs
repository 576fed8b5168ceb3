namespace SR_MiniTasks.CookieCarve;

/// <summary>
/// The inner or outer edge of the groove that a player carves into a biscuit, or the groove's end. Checks whether the pin has left the groove or reached its
/// end.
/// </summary>
public sealed class CCCollisionScript(ColliderType type, Vector2[] corners)
{
    const float kGraceTime = 0.2f, kPenaltyInterval = 0.08f;

    /// <summary>Seconds until the next penalty.</summary>
    float mNextPenalty;

    /// <summary>True while the pin is on the wrong side of the edge or, for the end of the groove, has reached it.</summary>
    public bool IsTouched { get; private set; }

    /// <summary>Updates <see cref="IsTouched"/> for the pin's position in this frame. Returns the number of penalties that are due.</summary>
    public int Touch(Vector2 pin)
    {
        bool wasTouched = IsTouched;
        bool isInside = Contains(pin);
        // The pin must stay inside the outer edge and outside the inner one.
        IsTouched = type == ColliderType.Outer ? !isInside : isInside;
        if (!IsTouched || type == ColliderType.Finish) return 0;
        // The inner edge may be touched for a moment.
        if (!wasTouched) mNextPenalty = type == ColliderType.Inner ? kGraceTime : 0;
        else mNextPenalty -= Clock.Delta;
        int penalties = 0;
        while (mNextPenalty <= 0)
        {
            penalties++;
            mNextPenalty += kPenaltyInterval;
        }
        return penalties;
    }

    /// <summary>Whether a position is inside the outline: a line from the position to the right then crosses an odd number of sides.</summary>
    bool Contains(Vector2 at)
    {
        bool isInside = false;
        var last = corners.LastOrDefault();
        foreach (var corner in corners)
        {
            bool passesHeight = (last.Y > at.Y) != (corner.Y > at.Y);
            if (passesHeight && at.X < CrossingOf(last, corner, at.Y)) isInside = !isInside;
            last = corner;
        }
        return isInside;
    }

    /// <summary>X coordinate at which the side between two corners passes a height.</summary>
    static float CrossingOf(Vector2 from, Vector2 to, float height) => (from.X - to.X) * (height - to.Y) / (from.Y - to.Y) + to.X;
}
