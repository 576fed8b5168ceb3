namespace Client;

/// <summary>Shows the whole stage with all who wait there, and glides after my figure when it walks off to the side.</summary>
public sealed class LobbyCamera : Component
{
    const float kGlide = 3;

    /// <summary>Units of the canvas that the boards take from above.</summary>
    const float kBoards = 204;

    /// <summary>What somebody takes above his feet, with his name over a tall hat, and what his ring takes below.</summary>
    const float kTall = 6, kRing = 0.9f;

    [Field] float mWanderRoom = 8;

    /// <summary>What must be seen below the boards, and how far down the front row reaches with its rings.</summary>
    [Field] float mTop, mFront;

    const float kDrawnFor = 16f / 9;

    Vector2 mHome;
    Camera mCamera = null!;
    float mSize, mTopNow, mFrontNow;

    protected override void OnCreated()
    {
        mHome = Node.Position;
        mCamera = Node.Get<Camera>()!;
        mSize = mCamera.Size;
        (mTopNow, mFrontNow) = (mTop, mFront);
    }

    protected override void OnLateFrame()
    {
        var game = GameManager.GetInstance();
        var (x, top, front) = (mHome.X, mTop, mFront);
        if (game.GetMyPlayerController() is { Node.WorldPosition.X: var mine }) x += mine - Math.Clamp(mine, -mWanderRoom, mWanderRoom);
        foreach (var guest in game.GameObjectData.PlayersDict.Values)
        {
            if (!guest.IsAlive() || guest.RunsOut) continue;
            top = MathF.Max(top, guest.Node.WorldPosition.Y + kTall);
            front = MathF.Min(front, guest.Node.WorldPosition.Y - kRing);
        }
        float glide = 1 - MathF.Exp(-kGlide * Clock.Delta);
        mTopNow += (top - mTopNow) * glide;
        mFrontNow += (front - mFrontNow) * glide;

        float boards = 2 * kBoards / Screen.Size.Y;
        // A narrow window shows more floor, so that nobody stands behind the curtains.
        float size = MathF.Max(mSize * MathF.Max(1, kDrawnFor / Screen.Aspect), (mTopNow - mFrontNow) / (2 - boards));
        mCamera.Size = size;
        float y = MathF.Max(mTopNow - size * (1 - boards), MathF.Min(mHome.Y, mFrontNow + size));
        Node.Position = new(Node.Position.X + (x - Node.Position.X) * glide, y);
    }
}
