namespace Client;

/// <summary>A bullet with the stats that it has for one character of a match.</summary>
public sealed class PWBulletConfig
{
    public string bulletName { get; set; } = "";
    public string bulletId { get; set; } = "";
    public float Lifetime { get; set; }
    public int Damage { get; set; }
    /// <summary>
    /// Speed in the units of the weapon table. Multiplied by <see cref="ShooterRules.WeaponRules.BulletUnitsPerSecond"/>, it is in world units per second.
    /// </summary>
    public float Speed { get; set; }
    public float Size { get; set; }
    public float ScaleTo { get; set; }
}
