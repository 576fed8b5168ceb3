using Client;

namespace PowerUpSlotSystem;

/// <summary>Makes the button of a health power-up pulse while the player needs healing.</summary>
sealed class HealPulse
{
    const float kInterval = 1, kScale = 1.5f, kGrowTime = 0.12f, kShrinkTime = 0.35f;

    double mNextPulse;

    /// <summary>Plays the next pulse if the player needs healing and the last pulse is long enough ago.</summary>
    /// <param name="parts">The parts of the button that pulse.</param>
    public void PulseWhenDue(params ReadOnlySpan<Node> parts)
    {
        bool needsHealing = MyPumbleWarsManager.Instance?.MainPlayerInputController is { NeedsHealing: true };
        if (!needsHealing || Clock.Now < mNextPulse) return;
        mNextPulse = Clock.Now + kInterval;
        foreach (var part in parts) Tween.Row(part.ScaleTo(kScale, kScale, kGrowTime), part.ScaleTo(1, 1, kShrinkTime).With(Ease.OutBounce));
    }
}
