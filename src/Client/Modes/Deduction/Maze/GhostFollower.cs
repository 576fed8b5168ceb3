namespace Client;

/// <summary>Makes the local player's ghost fly along with a living player in a maze, unless the local player steers it.</summary>
sealed class GhostFollower(PlayerController ghost)
{
    const float kFollowDistance = 1.5f, kSteerPause = 3;

    PlayerController? mRunner;
    double mFollowFrom;

    /// <summary>The direction in which the ghost flies. After the local player has steered, the ghost doesn't follow anybody for a moment.</summary>
    public Vector2 Steer()
    {
        var input = ghost.ReadControls();
        if (input != default) mFollowFrom = Clock.Now + kSteerPause;
        if (Clock.Now < mFollowFrom) return input;
        if (!IsRunning(mRunner)) mRunner = MatchPeople.All.Where(IsRunning).MinBy(other => OffsetTo(other).LengthSquared());
        if (mRunner is null) return default;
        var offset = OffsetTo(mRunner);
        return offset.Length() < kFollowDistance ? default : offset;
    }

    Vector2 OffsetTo(PlayerController other) => other.Node.WorldPosition - ghost.Node.WorldPosition;

    /// <summary>Whether the other player is alive and hasn't reached the end of the maze. The position of a figure that is far off isn't known.</summary>
    static bool IsRunning(PlayerController? other) =>
        other.IsAlive() && other is { IsGhoat: false, IsFarOff: false, Player: { IsAlive: true, MazeFinishedAt: 0 } };
}
