namespace Client;

/// <summary>Presses a button when its key is pressed. A button of the HUD ignores the key while a screen covers the game.</summary>
public sealed class KeyTap : Component
{
    [Field] Button mButton = null!;
    [Field] string mKey = "";

    /// <summary>True if the key works whenever the button can be tapped, and not only during play.</summary>
    [Field] bool mIsOnScreen;

    protected override void OnFrame()
    {
        // The Enter key that has just answered an alert must not open the chat below it.
        if (!mButton.Interactable || !Keys.WentDown(mKey) || MainKey.IsPressHandled) return;
        if (mIsOnScreen)
        {
            mButton.Click();
            return;
        }
        bool isPlaying = GameManager.GetInstance().PlayerCanvasMode == PlayerCanvasMode.eInGameMap && !GameKeys.AreCovered;
        // Unlike Click, Tap neither shows the press nor plays the button's sound.
        if (isPlaying) mButton.Tap();
    }
}
