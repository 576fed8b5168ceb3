namespace Client;

/// <summary>What the back key does while <paramref name="mParent"/> is shown: it taps a button, or calls an action in its place.</summary>
/// <param name="mMustShow">True if the key works only while the button is visible and enabled.</param>
/// <param name="mIsPermanent">True for a button outside of screens that is always there, such as the one for the settings in a match.</param>
public sealed record BackKeyStackItem(Button? mButton, Node mParent, bool mMustShow = false, Action? mGoBack = null, bool mIsPermanent = false)
{
    /// <summary>Order of the buttons that are always there. Any screen lies above them.</summary>
    const int kBelowAllScreens = int.MinValue;

    public bool IsShown => mParent.IsAlive() && mParent.IsActive;

    /// <summary>Sorting order of the item's screen. Null for an item that lies neither above nor below others.</summary>
    public int? Order
    {
        get
        {
            if (mParent.GetAbove<PopUp>() is { } screen) return screen.Node.Get<Canvas>()?.Order;
            if (mIsPermanent) return kBelowAllScreens;
            // For example the emote wheel. The back key reaches such an item only while it is the last one opened.
            return null;
        }
    }

    public bool CanTap => !IsLeaving && (!mMustShow || mButton is { Interactable: true, Node.IsActive: true });

    bool IsLeaving => mParent.GetAbove<PopUp>() is { } screen && UIManager.IgnoresPresses(screen);
}
