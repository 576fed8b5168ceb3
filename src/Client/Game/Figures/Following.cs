namespace Client;

/// <summary>How another player's figure follows its position in the room: it walks there, or jumps if that is too far.</summary>
static class Following
{
    /// <summary>Square of the distance, in world units, above which a figure jumps to its new position instead of walking there.</summary>
    const float kMaxDistanceSquared = 30;

    public static bool IsTooFar(Vector2 way) => way.LengthSquared() > kMaxDistanceSquared;

    /// <summary>Direction in which the figure walks; zero if it has to jump.</summary>
    public static Vector2 Walk(Vector2 way) => IsTooFar(way) ? default : way.AtMostOne();
}
