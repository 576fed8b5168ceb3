namespace Client;

/// <summary>Lets the key that opens a screen close it, too.</summary>
public sealed class ScreenKey : Component
{
    /// <summary>Frames in which the key is ignored after the screen has opened. The press that has opened the screen must not close it again.</summary>
    const int kIgnoredFrames = 2;

    [Field] Button mButton = null!;
    [Field] string mKey = "";

    int mFramesOpen;

    protected override void OnEnabled() => mFramesOpen = 0;

    protected override void OnFrame()
    {
        mFramesOpen++;
        if (mFramesOpen > kIgnoredFrames && Keys.WentDown(mKey)) mButton.Tap();
    }
}
