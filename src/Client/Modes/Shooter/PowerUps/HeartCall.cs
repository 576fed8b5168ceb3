using Client;

namespace PowerUpSlotSystem;

/// <summary>A heart at hand jumps as long as its owner needs it.</summary>
sealed class HeartCall
{
    const float kEvery = 1, kLarge = 1.5f, kGrows = 0.12f, kShrinks = 0.35f;

    double mNext;

    /// <summary>False while he is well.</summary>
    /// <param name="heart">What of its button may move.</param>
    public bool Beat(params ReadOnlySpan<Node> heart)
    {
        if (MyPumbleWarsManager.Instance?.MainPlayerInputController is not { NeedsHeart: true }) return false;
        if (Clock.Now < mNext) return true;
        mNext = Clock.Now + kEvery;
        foreach (var part in heart) Tween.Row(part.ScaleTo(kLarge, kLarge, kGrows), part.ScaleTo(1, 1, kShrinks).With(Ease.OutBounce));
        return true;
    }
}
