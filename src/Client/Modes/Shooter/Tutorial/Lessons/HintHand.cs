namespace Client;

/// <summary>A hand next to a control that shows how to use it.</summary>
public sealed class HintHand : Component
{
    [Field] Animator mMoves = null!;

    /// <param name="how">1 for tapping, 2 for dragging.</param>
    public void Show(bool shown, int how, float size = 1)
    {
        Node.Scale = new(size);
        Node.Active = shown;
        if (shown) mMoves.Set("ftue", how);
    }

    protected override void OnCreated() => Node.Active = false;
}
