namespace Client;

/// <summary>How somebody else's figure comes to where the room says that he stands: on foot, or at once if that is too far.</summary>
static class Following
{
    /// <summary>Units, squared.</summary>
    const float kTooFar = 30;

    public static bool IsTooFar(Vector2 way) => way.LengthSquared() > kTooFar;

    public static Vector2 Walk(Vector2 way) => IsTooFar(way) ? default : way.AtMostOne();
}
