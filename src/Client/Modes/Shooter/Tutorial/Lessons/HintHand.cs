namespace Client;

/// <summary>A hand next to a control that shows how to use it.</summary>
public sealed class HintHand : Component
{
    /// <summary>The movements of the hand.</summary>
    public const int kTap = 1, kDrag = 2;

    [Field] Animator mMoves = null!;

    /// <param name="how"><see cref="kTap"/> or <see cref="kDrag"/>. Ignored if the hand is hidden.</param>
    public void Show(bool shown, int how, float size = 1)
    {
        Node.Scale = new(size);
        Node.Active = shown;
        if (shown) mMoves.Set("ftue", how);
    }

    protected override void OnCreated() => Node.Active = false;
}
