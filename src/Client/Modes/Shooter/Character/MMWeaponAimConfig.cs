namespace Client;

/// <summary>How the weapons of a team aim, whom they hit, and the colour of their bullets.</summary>
public sealed class MMWeaponAimConfig
{
    public AimControl AimControl { get; set; } = AimControl.SecondaryMovement;
    public RotationMode RotationMode { get; set; }
    public float WeaponRotationSpeed { get; set; }
    public float MinimumAngle { get; set; } = -180;
    public float MaximumAngle { get; set; } = 180;
    public Layers LayerMask { get; set; }
    public Layers AutoAimLayerMask { get; set; }
    public Color BulletColor { get; set; } = Color.White;
    public Gradient? ColorOverLifetime { get; set; }
}
