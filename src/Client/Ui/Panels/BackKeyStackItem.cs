namespace Client;

/// <summary>What the back key taps while that popup is open.</summary>
public sealed record BackKeyStackItem(Button? mButton, Node mParent, bool mMustShow = false)
{
    public bool CanTap => !mMustShow || mButton is { Interactable: true, Node.IsActive: true };
}
