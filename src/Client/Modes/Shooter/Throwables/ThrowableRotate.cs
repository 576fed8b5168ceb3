namespace ThrowableWeaponSystem;

/// <summary>Spins what flies.</summary>
public sealed class ThrowableRotate : Component
{
    /// <summary>Degrees a second.</summary>
    [Field] float rotationSpeed;

    public void SetRotateSpeed(float rotationPerSec) => rotationSpeed = rotationPerSec;

    protected override void OnFrame() => Node.Angle += rotationSpeed * Clock.Delta;
}
