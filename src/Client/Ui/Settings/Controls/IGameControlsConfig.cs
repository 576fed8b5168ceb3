namespace Client;

/// <summary>How the controls of the shooter behave on a map.</summary>
public interface IGameControlsConfig
{
    bool AutoAim { get; }
    bool AimAssist { get; }

    /// <summary>The laser shows also while the hero only walks.</summary>
    bool AimVisionWhileMoving { get; }
    RotationMode MovementJoystickRotationMode { get; }

    /// <summary>Who fires walks at <see cref="MovementMultiplier"/> times his speed.</summary>
    bool ModifyMovementWhileAttacking { get; }
    float MovementMultiplier { get; }

    /// <summary>The stick stays in its place instead of coming to the finger.</summary>
    bool FixedShootingJoystick { get; }

    /// <summary>Shots fly to the edge of the screen, whatever the range of the weapon.</summary>
    bool BulletRangeToScreen { get; }
    bool ShootButton { get; }
}
