namespace ThrowableWeaponSystem;

/// <summary>Rotates a flying object.</summary>
public sealed class ThrowableRotate : Component
{
    /// <summary>Degrees per second.</summary>
    [Field] float rotationSpeed;

    public void SetRotateSpeed(float rotationPerSec) => rotationSpeed = rotationPerSec;

    protected override void OnFrame() => Node.Angle += rotationSpeed * Clock.Delta;
}
