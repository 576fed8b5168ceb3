namespace QZ_MiniTasks;

/// <summary>Measures how far a finger turns around a centre, in degrees. Clockwise is positive.</summary>
public struct Winding
{
    float mLastAngle;

    public void Begin(Vector2 middle, Vector2 finger) => mLastAngle = AngleOf(finger - middle);

    /// <summary>
    /// Degrees that the finger has turned since its last position. Returns 0 within <paramref name="deadZone"/> of the centre, where a small movement would be
    /// a large turn.
    /// </summary>
    public float Turn(Vector2 middle, Vector2 finger, float deadZone)
    {
        var offset = finger - middle;
        var angle = AngleOf(offset);
        var turned = angle - mLastAngle;
        mLastAngle = angle;
        if (offset.Length() <= deadZone) return 0;
        return turned switch
        {
            > 180 => turned - 360,
            < -180 => turned + 360,
            _ => turned,
        };
    }

    /// <summary>Direction in degrees, clockwise from straight up.</summary>
    static float AngleOf(Vector2 offset) => float.RadiansToDegrees(MathF.Atan2(offset.X, offset.Y));
}
