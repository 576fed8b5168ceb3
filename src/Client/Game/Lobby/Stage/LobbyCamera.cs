namespace Client;

/// <summary>Shows the whole stage, and glides after my figure when it walks off to the side.</summary>
public sealed class LobbyCamera : Component
{
    const float kGlide = 3;

    /// <summary>Units of the canvas that the boards take from above; what hangs on the wall begins a little below its edge.</summary>
    const float kBoards = 204;

    [Field] float mWanderRoom = 8;

    /// <summary>While this stage is set, its back wall begins below the boards, and the camera rises as my figure walks up to it.</summary>
    [Field] Node? mWalledStage;
    [Field] float mWallTop;
    [Field] float mRisesFrom;

    const float kDrawnFor = 16f / 9;

    Vector2 mHome;
    Camera mCamera = null!;
    float mSize;

    protected override void OnCreated()
    {
        mHome = Node.Position;
        mCamera = Node.Get<Camera>()!;
        mSize = mCamera.Size;
    }

    protected override void OnLateFrame()
    {
        // A narrow window shows more floor, so that nobody stands behind the curtains.
        mCamera.Size = mSize * MathF.Max(1, kDrawnFor / Screen.Aspect);
        var wanted = mHome;
        bool isWalled = mWalledStage is { Active: true };
        if (isWalled) wanted.Y = MathF.Max(mHome.Y, mWallTop - mCamera.Size * (1 - 2 * kBoards / Screen.Size.Y));
        if (GameManager.GetInstance().GetMyPlayerController() is { } me)
        {
            float x = me.Node.WorldPosition.X;
            wanted.X += x - Math.Clamp(x, -mWanderRoom, mWanderRoom);
            if (isWalled) wanted.Y = MathF.Max(wanted.Y, mHome.Y + me.Node.WorldPosition.Y - mRisesFrom);
        }
        Node.Position += (wanted - Node.Position) * (1 - MathF.Exp(-kGlide * Clock.Delta));
    }
}
