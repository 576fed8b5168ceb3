/*
 * Holds control settings as fields filled from the content and exposes them read-only, so
 * GameControlsConfigManager can keep one instance for Rumble City and one for other maps and hand
 * out either as an IGameControlsConfig.
 */
namespace Client;

/// <summary>Control settings that are defined in the content.</summary>
public sealed class GameControlsConfig : IGameControlsConfig
{
    /// <summary>
    /// Off here means off for the match, even if the player's saved auto aim is on.
    /// </summary>
    [Field] bool m_autoAim;
    [Field] bool m_aimAssist;
    [Field] RotationMode m_movementJoystickRotationMode;
    [Field] bool m_modifyMovementWhileAttacking;
    /// <summary>
    /// Applied to the walking speed only while m_modifyMovementWhileAttacking is on.
    /// </summary>
    [Field] float m_movementMultiplier = 1;
    [Field] bool m_fixedShootingJoystick;
    [Field] bool m_aimVisionWhileMoving;
    [Field] bool m_bulletRangeToScreen;
    [Field] bool m_shootButton;

    public bool AutoAim => m_autoAim;
    public bool AimAssist => m_aimAssist;
    public bool AimVisionWhileMoving => m_aimVisionWhileMoving;
    public RotationMode MovementJoystickRotationMode => m_movementJoystickRotationMode;
    public bool ModifyMovementWhileAttacking => m_modifyMovementWhileAttacking;
    public float MovementMultiplier => m_movementMultiplier;
    public bool FixedShootingJoystick => m_fixedShootingJoystick;
    public bool BulletRangeToScreen => m_bulletRangeToScreen;
    public bool ShootButton => m_shootButton;
}
