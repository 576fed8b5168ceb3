namespace Client;

/// <summary>A weapon that is thrown.</summary>
public readonly record struct ProjectileWeapon(BulletData BulletConfiguration, IItemStats? WeaponStats, int Slot, bool IsOwned) : IEquipment
{
    public string Type => "Projectile";
    public string Id => BulletConfiguration.Bid;
    public string Name => "";
    public string Description => "";
    public string Image => BulletConfiguration.IconSpriteName;

    /// <summary>Ignores slot, stats and ownership: two weapons are equal if their bullets are.</summary>
    public bool Equals(ProjectileWeapon other) => BulletConfiguration == other.BulletConfiguration;
    public override int GetHashCode() => BulletConfiguration.GetHashCode();
}
