namespace Client;

/// <summary>Taps a button by a key; one of the map only while the map is all that I look at.</summary>
public sealed class KeyTap : Component
{
    [Field] Button mButton = null!;
    [Field] string mKey = "";
    [Field] bool mIsOnScreen;

    protected override void OnFrame()
    {
        if (!mButton.Interactable || !Keys.WentDown(mKey)) return;
        if (mIsOnScreen || GameManager.GetInstance().PlayerCanvasMode == PlayerCanvasMode.eInGameMap) mButton.Tap();
    }
}
