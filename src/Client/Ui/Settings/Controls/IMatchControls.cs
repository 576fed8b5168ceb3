namespace Client;

/// <summary>Controls of the running match that the settings can change.</summary>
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
