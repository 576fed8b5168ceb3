namespace Client;

/// <summary>A bot of the waiting room: stands at his mark, takes a few steps now and then, and comes back.</summary>
public sealed class SeatWander : AIRandomMovement
{
    /// <summary>He keeps to his row, or his name would lie over somebody's face.</summary>
    const float kUpAndDown = 0.2f;

    /// <summary>Whoever waits further out walks only inwards, or the curtains would hide his name.</summary>
    const float kToCurtains = 8;

    [Field] float mReach = 1;
    [Field] float mStride = 0.35f;

    AcsLobbyPlayerController? mWho;
    Vector2 mGoal;
    double mRestUntil;
    bool mIsAway;

    protected override void OnEnabled()
    {
        mWho = Node.Get<AcsLobbyPlayerController>();
        Rest();
    }

    protected override void CheckForDuration()
    {
        if (mWho == null || Clock.Now < mRestUntil) return;
        if (_direction == default)
        {
            // Out and back again, so that he is at his mark whenever it matters.
            mIsAway = !mIsAway;
            mGoal = mWho.targetPos;
            if (mIsAway) mGoal += new Vector2(Util.GetRandomNumber(-mReach, mReach), Util.GetRandomNumber(-mReach, mReach) * kUpAndDown);
            float edge = MathF.Max(kToCurtains, MathF.Abs(mWho.targetPos.X));
            mGoal.X = Math.Clamp(mGoal.X, -edge, edge);
        }
        var way = mGoal - Node.WorldPosition;
        if (way.Length() < 0.1f) Rest();
        else _direction = Vector2.Normalize(way) * MathF.Min(mStride, way.Length());
    }

    protected override void PickRandomDirection() => Rest();

    protected override void SetDirection()
    {
        if (_direction != default) base.SetDirection();
        else mWho?.UpdatePlayerState(PlayerState.Idle);
    }

    void Rest()
    {
        _direction = default;
        mRestUntil = Clock.Now + Util.GetRandomNumber(MinimumHaltDuration, MaximumHaltDuration);
    }
}
