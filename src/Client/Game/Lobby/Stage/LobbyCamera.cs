namespace Client;

/// <summary>Shows the whole stage, and glides after my figure when it walks off to the side.</summary>
public sealed class LobbyCamera : Component
{
    const float kGlide = 3;

    [Field] float mWanderRoom = 8;

    /// <summary>While this stage is set, the camera rises as my figure walks up to its back wall, which the boards hide otherwise.</summary>
    [Field] Node? mWalledStage;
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
        if (GameManager.GetInstance().GetMyPlayerController() is { } me)
        {
            float x = me.Node.WorldPosition.X;
            wanted.X += x - Math.Clamp(x, -mWanderRoom, mWanderRoom);
            if (mWalledStage is { Active: true }) wanted.Y += MathF.Max(0, me.Node.WorldPosition.Y - mRisesFrom);
        }
        Node.Position += (wanted - Node.Position) * (1 - MathF.Exp(-kGlide * Clock.Delta));
    }
}
