namespace Client;

/// <summary>Shows at a control what to do with it: a hand that taps or drags, and the key that does the same.</summary>
public sealed class HintHand : Component
{
    [Field] Animator mMoves = null!;

    /// <param name="how">1 taps, 2 drags.</param>
    public void Show(bool shown, int how)
    {
        Node.Active = shown;
        if (shown) mMoves.Set("ftue", how);
    }

    protected override void OnCreated() => Node.Active = false;
}
