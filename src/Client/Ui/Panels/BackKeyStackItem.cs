namespace Client;

/// <summary>What the back key taps, or does, while that popup is open.</summary>
public sealed record BackKeyStackItem(Button? mButton, Node mParent, bool mMustShow = false, Action? mGoBack = null)
{
    public bool IsShown => mParent.IsAlive() && mParent.IsActive;

    /// <summary>How high its screen lies. The buttons of a match lie below all screens; null for what else is on none.</summary>
    public int? Order => mParent.GetAbove<PopUp>() is { } screen ? screen.Node.Get<Canvas>()?.Order : mMustShow ? int.MinValue : null;

    public bool CanTap => !IsLeaving && (!mMustShow || mButton is { Interactable: true, Node.IsActive: true });

    bool IsLeaving => mParent.GetAbove<PopUp>() is { } screen && UIManager.IsLeaving(screen);
}
