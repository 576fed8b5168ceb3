namespace Client;

/// <summary>Lets the settings change the controls and the volume of the running match.</summary>
public interface IMatchControls
{
    Character? Figure { get; }

    void ToggleAutoAim(bool on);
    void ToggleAutoAimVision(bool shown);
    void ToggleAimVision(bool shown);
    void ToggleWeaponTextAssist(bool shown);
    void ToggleAimJoystickFixed(bool isFixed);
    void ToggleMoveJoystickFixed(bool isFixed);
    void EnableShootButton(bool isActive);
    void SetJoystickSkin(bool isContinousShoot);
    void SetWeaponAimSensitivity(float level);
    void SetVolume(float volume);
    void SetSfxVolume(float volume);
}
