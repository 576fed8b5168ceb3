namespace Client;

/// <summary>A distant background that moves slower than the camera and repeats endlessly.</summary>
public sealed class QZInfinteScrollingBG : Component
{
    const float kCameraStep = 0.3f, kFramesPerSecond = 30;

    [Field] float mScrollSpeed;
    [Field] bool mShouldMoveCamera;
    Node mMainCam = null!;
    float mBgLength, mStartPos;

    // The parent should be the camera. Without one, the background can't scroll properly, but nothing fails.
    protected override void OnCreated() => mMainCam = Node.Parent?.Get<Camera>()?.Node ?? Node;

    protected override void OnFirstFrame()
    {
        mStartPos = Node.WorldPosition.X;
        mBgLength = Node.Children.FirstOrDefault()?.Get<Image>()?.Bounds.Width ?? 0;
    }

    protected override void OnFrame()
    {
        if (mShouldMoveCamera) mMainCam.WorldPosition += new Vector2(kCameraStep * kFramesPerSecond * Clock.Delta, 0);
        float camera = mMainCam.WorldPosition.X;
        float background = mStartPos + camera * mScrollSpeed;
        Node.WorldPosition = Node.WorldPosition with { X = background };
        // Once the camera is more than the width of an image away, the background jumps after it in the next frame.
        float cameraLead = camera - background;
        if (cameraLead > mBgLength) mStartPos += mBgLength;
        else if (cameraLead < -mBgLength) mStartPos -= mBgLength;
    }
}
