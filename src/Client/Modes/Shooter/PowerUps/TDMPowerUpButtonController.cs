/*
 * Switches the joystick on and off, passes a simulated press to the match manager, which may be
 * absent, and sets how visible the button's icon is.
 */
using Client;

namespace PowerUpSlotSystem;

/// <summary>Turns the power-up button into a joystick while it holds a grenade.</summary>
public sealed class TDMPowerUpButtonController : Component
{
    const float kAimingAlpha = 0.3f;

    [Field] FadeGroup analogueCanvasGroup = null!;
    [Field] Image imageIcon = null!;

    public void ActivateAnalogueInput() => analogueCanvasGroup.Node.Active = true;
    public void DeActivateAnalogueInput() => analogueCanvasGroup.Node.Active = false;
    public void SimulateActivatePoweup() => MyPumbleWarsManager.Instance?.ActivatePowerUp();
    public void ShowPowerButtonIcon() => imageIcon.Alpha = 1;
    /// <summary>
    /// Only dims the icon to kAimingAlpha, so it stays faintly visible.
    /// </summary>
    public void HidePowerButtonIcon() => imageIcon.Alpha = kAimingAlpha;
}
