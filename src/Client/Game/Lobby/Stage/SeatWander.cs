namespace Client;

/// <summary>Moves a bot in the lobby: it stands at its spawn point, and now and then takes a few steps and comes back.</summary>
public sealed class SeatWander : AIRandomMovement
{
    /// <summary>Vertical reach of a bot, as a share of its horizontal reach. With more, its name would cover other players' faces.</summary>
    const float kVerticalShare = 0.2f;

    /// <summary>Distance from the middle, in units, beyond which the curtains hide names. Bots whose spawn point is further out only walk inwards.</summary>
    const float kMaxDistance = 8;

    /// <summary>Distance in units at which a bot counts as having reached its goal.</summary>
    const float kArrivedDistance = 0.1f;

    /// <summary>Farthest that a bot walks to each side of its spawn point, in units.</summary>
    [Field] float mReach = 1;

    /// <summary>Speed of a bot, as a share of the players' walking speed.</summary>
    [Field] float mStride = 0.35f;

    AcsLobbyPlayerController? mFigure;
    Vector2 mGoal;
    double mRestUntil;
    bool mIsAway;

    protected override void OnEnabled()
    {
        mFigure = Node.Get<AcsLobbyPlayerController>();
        Rest();
    }

    protected override void CheckForDuration()
    {
        if (mFigure == null || Clock.Now < mRestUntil) return;
        bool wasResting = _direction == default;
        if (wasResting) ChooseGoal(spawnPoint: mFigure.targetPos);
        var way = mGoal - Node.WorldPosition;
        if (way.Length() < kArrivedDistance)
        {
            Rest();
            return;
        }
        // The length of the direction is the speed, as a share of the players' walking speed. Near its goal, the bot slows down.
        float stride = MathF.Min(mStride, way.Length());
        _direction = Vector2.Normalize(way) * stride;
    }

    void ChooseGoal(Vector2 spawnPoint)
    {
        // Every second walk leads back to the spawn point.
        mIsAway = !mIsAway;
        mGoal = spawnPoint;
        if (mIsAway) mGoal += new Vector2(Util.GetRandomNumber(-mReach, mReach), Util.GetRandomNumber(-mReach, mReach) * kVerticalShare);
        float edge = MathF.Max(kMaxDistance, MathF.Abs(spawnPoint.X));
        mGoal.X = Math.Clamp(mGoal.X, -edge, edge);
    }

    /// <summary>Called when an obstacle is in the way.</summary>
    protected override void PickRandomDirection() => Rest();

    void Rest()
    {
        _direction = default;
        mRestUntil = Clock.Now + Util.GetRandomNumber(MinimumHaltDuration, MaximumHaltDuration);
    }
}
