namespace Arena;

/// <summary>What chooses the direction of a weapon.</summary>
public enum AimControl
{
    Off,

    /// <summary>The direction in which the player walks.</summary>
    PrimaryMovement,

    /// <summary>The aim joystick.</summary>
    SecondaryMovement,
    Mouse,

    /// <summary>The game sets <see cref="WeaponAim.CurrentAim"/>, and the weapon turns there by itself.</summary>
    Script,

    /// <summary>The aim joystick or, while it is at rest, the direction in which the player walks.</summary>
    SecondaryThenPrimaryMovement,

    /// <summary>The game turns the weapon with <see cref="WeaponAim.Recompute"/>, for example as another client reports.</summary>
    External,
}
