namespace Client;

/// <summary>What the back key does while <paramref name="mParent"/> is shown: it taps a button, or calls an action in its place.</summary>
/// <param name="mMustShow">True if the key works only while the button is visible and enabled.</param>
public sealed record BackKeyStackItem(Button? mButton, Node mParent, bool mMustShow = false, Action? mGoBack = null)
{
    public bool IsShown => mParent.IsAlive() && mParent.IsActive;

    /// <summary>
    /// Sorting order of the item's screen. Outside of screens, items with <see cref="mMustShow"/> are buttons that are always there, so they lie below all
    /// screens. Other items there, such as the emote wheel, have no order: the key is theirs only while nothing has been opened after them.
    /// </summary>
    public int? Order
    {
        get
        {
            if (mParent.GetAbove<PopUp>() is { } screen) return screen.Node.Get<Canvas>()?.Order;
            return mMustShow ? int.MinValue : null;
        }
    }

    public bool CanTap => !IsLeaving && (!mMustShow || mButton is { Interactable: true, Node.IsActive: true });

    bool IsLeaving => mParent.GetAbove<PopUp>() is { } screen && UIManager.IgnoresPresses(screen);
}
