namespace Client;

/// <summary>The key that opened a screen shuts it, too.</summary>
public sealed class ScreenKey : Component
{
    [Field] Button mButton = null!;
    [Field] string mKey = "";

    int mFrames;

    protected override void OnEnabled() => mFrames = 0;

    // not by the very press that opened it
    protected override void OnFrame()
    {
        if (mFrames++ > 1 && Keys.WentDown(mKey)) mButton.Tap();
    }
}
