namespace Client;

/// <summary>Control settings of the shooter for a map.</summary>
public interface IGameControlsConfig
{
    bool AutoAim { get; }
    bool AimAssist { get; }

    /// <summary>True to show the laser while the hero walks, even to players who have switched it off.</summary>
    bool AimVisionWhileMoving { get; }
    RotationMode MovementJoystickRotationMode { get; }

    /// <summary>True if the hero walks at <see cref="MovementMultiplier"/> times the normal speed while shooting.</summary>
    bool ModifyMovementWhileAttacking { get; }
    float MovementMultiplier { get; }

    /// <summary>True if the joystick stays in its place instead of moving to the finger.</summary>
    bool FixedShootingJoystick { get; }

    /// <summary>True if shots fly half the width of the view, whatever the range of the weapon.</summary>
    bool BulletRangeToScreen { get; }
    bool ShootButton { get; }
}
