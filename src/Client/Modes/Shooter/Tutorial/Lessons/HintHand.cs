namespace Client;

/// <summary>Shows at a control what to do with it: a hand that taps or drags.</summary>
public sealed class HintHand : Component
{
    [Field] Animator mMoves = null!;

    /// <param name="how">1 taps, 2 drags.</param>
    public void Show(bool shown, int how, float size = 1)
    {
        (Node.Active, Node.Scale) = (shown, new(size));
        if (shown) mMoves.Set("ftue", how);
    }

    protected override void OnCreated() => Node.Active = false;
}
