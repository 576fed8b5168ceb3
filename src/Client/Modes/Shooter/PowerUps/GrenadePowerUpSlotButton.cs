using Client;

namespace PowerUpSlotSystem;

/// <summary>The slot for grenades, with a joystick over it while one can be thrown.</summary>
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
