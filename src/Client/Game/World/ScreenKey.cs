namespace Client;

/// <summary>Lets the key that opens a screen close it, too.</summary>
public sealed class ScreenKey : Component
{
    [Field] Button mButton = null!;
    [Field] string mKey = "";

    int mFrames;

    protected override void OnEnabled() => mFrames = 0;

    // The press that has opened the screen must not close it again.
    protected override void OnFrame()
    {
        mFrames++;
        if (mFrames > 2 && Keys.WentDown(mKey)) mButton.Tap();
    }
}
