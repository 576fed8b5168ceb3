using Client;

namespace PowerUpSlotSystem;

/// <summary>Makes the button of a health power-up pulse while the player needs healing.</summary>
sealed class HealPulse
{
    const float kInterval = 1, kScale = 1.5f, kGrowTime = 0.12f, kShrinkTime = 0.35f;

    double mNextPulse;

    /// <summary>Plays the next pulse when it is due. Returns false while the player needs no healing.</summary>
    /// <param name="parts">The parts of the button that pulse.</param>
    public bool PulseWhenDue(params ReadOnlySpan<Node> parts)
    {
        if (MyPumbleWarsManager.Instance?.MainPlayerInputController is not { NeedsHealing: true }) return false;
        if (Clock.Now < mNextPulse) return true;
        mNextPulse = Clock.Now + kInterval;
        foreach (var part in parts) Tween.Row(part.ScaleTo(kScale, kScale, kGrowTime), part.ScaleTo(1, 1, kShrinkTime).With(Ease.OutBounce));
        return true;
    }
}
