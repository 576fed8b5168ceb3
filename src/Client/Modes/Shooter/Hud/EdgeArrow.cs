namespace Client;

/// <summary>Calculates where to show an arrow that circles around the player and points at something off the screen.</summary>
public static class EdgeArrow
{
    /// <summary>Height of the ellipse's centre above the player's position.</summary>
    const float kCentreHeight = 0.5f;

    /// <summary>Corners of the area that the panels of a match leave free, as shares of the screen.</summary>
    static readonly Vector2 sFreeFrom = new(0.22f, 0.19f), sFreeTo = new(0.9f, 0.75f);

    /// <param name="margin">Share of the screen at each edge that counts as hidden.</param>
    public static bool IsSeen(Vector2 target, float margin)
    {
        if (Camera.Main?.ToView(target) is not { } at) return false;
        return at.X > margin && at.X < 1 - margin && at.Y > margin && at.Y < 1 - margin;
    }

    /// <summary>Angle in degrees by which an image that points up must be turned to point from the player at the target.</summary>
    public static float AngleOf(Vector2 me, Vector2 target) => float.RadiansToDegrees(MathF.Atan2(target.Y - me.Y, target.X - me.X)) - 90;

    /// <summary>Position of the arrow: on an ellipse around the player, but inside the area that the panels leave free.</summary>
    /// <param name="orbit">Half the width and half the height of the ellipse.</param>
    public static Vector2 PlaceOf(Vector2 me, Vector2 target, Vector2 orbit)
    {
        var direction = target == me ? Vector2.UnitX : Vector2.Normalize(target - me);
        var place = me + orbit * direction + new Vector2(0, kCentreHeight);
        if (Camera.Main?.View is not { } view) return place;
        Vector2 corner = new(view.X, view.Y), size = new(view.Width, view.Height);
        return Vector2.Clamp(place, corner + size * sFreeFrom, corner + size * sFreeTo);
    }
}
