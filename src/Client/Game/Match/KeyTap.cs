namespace Client;

/// <summary>Presses a button by a key: one of the HUD while no screen covers the game, one of a screen while it can be clicked.</summary>
public sealed class KeyTap : Component
{
    [Field] Button mButton = null!;
    [Field] string mKey = "";
    [Field] bool mIsOnScreen;

    protected override void OnFrame()
    {
        // The Enter key that has just answered an alert must not open the chat below it.
        if (!mButton.Interactable || !Keys.WentDown(mKey) || MainKey.IsPressHandled) return;
        if (mIsOnScreen) mButton.Click();
        else if (GameManager.GetInstance().PlayerCanvasMode == PlayerCanvasMode.eInGameMap && !GameKeys.AreCovered) mButton.Tap();
    }
}
