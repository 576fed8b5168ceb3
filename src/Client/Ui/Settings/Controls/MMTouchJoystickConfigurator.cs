namespace Client;

/// <summary>Sets the look of the shooting joystick, which shows whether it fires while held or on release.</summary>
public sealed class MMTouchJoystickConfigurator : Component
{
    [Field] JoystickConfig AimReleaseJoystick = null!;
    [Field] JoystickConfig ContiniousShootJoystick = null!;
    [Field] Image KnobTypeIcon = null!;
    [Field] Image joystickRing = null!;
    [Field] Image? joystickShadow;
    [Field] Particles? joystickRingEffect;

    public void SetJoystickConfig(bool isContinousShoot)
    {
        var skin = isContinousShoot ? ContiniousShootJoystick : AimReleaseJoystick;
        joystickRing.Color = skin.KnobRingColor;
        KnobTypeIcon.Sprite = skin.Knob;
        if (joystickShadow != null) joystickShadow.Color = skin.RingColor;
        if (joystickRingEffect != null) joystickRingEffect.Color = skin.KnobColor;
    }
}
