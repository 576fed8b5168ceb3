namespace Client;

/// <summary>A bullet as a character in the match shoots it.</summary>
public sealed class PWBulletConfig
{
    public string bulletName { get; set; } = "";
    public string bulletId { get; set; } = "";
    public float Lifetime { get; set; }
    public int Damage { get; set; }
    /// <summary>As its table counts it: <see cref="ShooterRules.WeaponRules.BulletUnitsPerSecond"/> tells the units.</summary>
    public float Speed { get; set; }
    public float Size { get; set; }
    public float ScaleTo { get; set; }
}
