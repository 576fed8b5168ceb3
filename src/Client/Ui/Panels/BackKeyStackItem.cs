namespace Client;

/// <summary>What the back key taps, or does, while that popup is open.</summary>
public sealed record BackKeyStackItem(Button? mButton, Node mParent, bool mMustShow = false, Action? mGoBack = null)
{
    public bool IsShown => mParent.IsAlive() && mParent.IsActive;

    /// <summary>How high its screen lies; null for what is on none.</summary>
    public int? Order => mParent.GetAbove<PopUp>()?.Node.Get<Canvas>()?.Order;

    public bool CanTap => !mMustShow || mButton is { Interactable: true, Node.IsActive: true };
}
