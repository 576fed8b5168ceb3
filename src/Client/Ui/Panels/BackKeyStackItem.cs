namespace Client;

/// <summary>What the back key taps while that popup is open.</summary>
public sealed record BackKeyStackItem(Button? mButton, Node mParent);
