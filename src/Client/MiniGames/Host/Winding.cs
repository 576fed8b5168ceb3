namespace QZ_MiniTasks;

/// <summary>Turns the way of a finger around a middle into degrees, clockwise counted up.</summary>
public struct Winding
{
    float mLast;

    public void Begin(Vector2 middle, Vector2 finger) => mLast = AngleOf(finger - middle);

    /// <summary>
    /// How far it went since the last call; nothing within <paramref name="deadZone"/> of the middle, where a small step would be a wild turn.
    /// </summary>
    public float Turn(Vector2 middle, Vector2 finger, float deadZone)
    {
        var arm = finger - middle;
        var angle = AngleOf(arm);
        var turned = angle - mLast;
        mLast = angle;
        if (arm.Length() <= deadZone) return 0;
        return turned > 180 ? turned - 360 : turned < -180 ? turned + 360 : turned;
    }

    static float AngleOf(Vector2 arm) => float.RadiansToDegrees(MathF.Atan2(arm.X, arm.Y));
}
