using Client;

namespace PowerUpSlotSystem;

/// <summary>The pocket for grenades: a stick lies on it whenever one can be thrown.</summary>
public sealed class GrenadePowerUpSlotButton : PowerUpSlotButton
{
    [Field] FadeGroup grenadeAnalogueCanvasGroup = null!;

    protected override PowerUpSlot? SlotOf(PWInputController controls) => controls.grenadePowerupSlot;

    protected override void ShowEnabledVisuals()
    {
        base.ShowEnabledVisuals();
        grenadeAnalogueCanvasGroup.Node.Active = true;
    }

    protected override void ShowDisabledVisuals()
    {
        base.ShowDisabledVisuals();
        grenadeAnalogueCanvasGroup.Node.Active = false;
    }
}
