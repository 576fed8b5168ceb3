namespace Client;

/// <summary>Taps a button by a key, while the map is all that I look at.</summary>
public sealed class KeyTap : Component
{
    [Field] Button mButton = null!;
    [Field] string mKey = "";

    protected override void OnFrame()
    {
        if (mButton.Interactable && GameManager.GetInstance().PlayerCanvasMode == PlayerCanvasMode.eInGameMap && Keys.WentDown(mKey)) mButton.Tap();
    }
}
