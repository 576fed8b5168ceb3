namespace Client;

/// <summary>Shows the whole stage, and glides after my figure when it walks off to the side.</summary>
public sealed class LobbyCamera : Component
{
    const float kGlide = 3;

    [Field] float mWanderRoom = 8;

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
        }
        Node.Position += (wanted - Node.Position) * (1 - MathF.Exp(-kGlide * Clock.Delta));
    }
}
