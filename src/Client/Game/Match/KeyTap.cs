namespace Client;

/// <summary>Taps a button by a key; one of the map only while the map is all that I look at, one of a screen unless something lies on it.</summary>
public sealed class KeyTap : Component
{
    [Field] Button mButton = null!;
    [Field] string mKey = "";
    [Field] bool mIsOnScreen;

    protected override void OnFrame()
    {
        // the Enter that has answered an alert does not open the chat below it
        if (!mButton.Interactable || !Keys.WentDown(mKey) || MainKey.IsAnswered) return;
        if (mIsOnScreen) mButton.Click();
        else if (GameManager.GetInstance().PlayerCanvasMode == PlayerCanvasMode.eInGameMap && !GameKeys.AreCovered) mButton.Tap();
    }
}
