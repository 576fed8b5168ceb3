namespace Client;

/// <summary>A hero's weapon with its stats.</summary>
public readonly record struct Gun(WeaponData? GunConfiguration, BulletData? BulletConfiguration, IItemStats? WeaponStats, int Slot, bool IsOwned) : IEquipment
{
    public const int PrimarySlot = (int)WeaponSlotType.PRIMARY, SuperSlot = (int)WeaponSlotType.SECONDARY;

    /// <summary>Stands for an empty slot.</summary>
    public static Gun Default => default;

    public string Type => EquipmentTypeId.GUN;
    public string Id => GunConfiguration?.Id ?? "";
    public string Name => GunConfiguration?.weaponName ?? "";
    public string Description => Name;
    public string Image => GunConfiguration?.icon ?? "";
    public bool AllowAutoAim => GunConfiguration?.AllowAutoAim ?? false;
    public bool AllowContinuousShoot => GunConfiguration?.AllowContinuousShoot ?? false;

    /// <summary>Ignores slot, stats and ownership: two guns are equal if weapon and bullet are.</summary>
    public bool Equals(Gun other) => GunConfiguration == other.GunConfiguration && BulletConfiguration == other.BulletConfiguration;
    public override int GetHashCode() => HashCode.Combine(GunConfiguration, BulletConfiguration);
}
