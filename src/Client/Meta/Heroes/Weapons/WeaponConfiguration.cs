using Client;
using WeaponFile = Configurations.Heros.WeaponConfiguration;

namespace Heros;

/// <summary>Finds weapons together with their bullets, which come from different files.</summary>
public sealed class WeaponConfiguration : IWeaponConfiguration
{
    readonly WeaponFile mWeapons = new();
    readonly BulletConfiguration mBullets = new();

    public WeaponConfiguration()
    {
        LoadBullets();
        LoadWeapons();
    }

    public void LoadBullets()
    {
        mBullets.Load();
        // A weapon that was loaded before its bullet has none yet. The others keep theirs.
        foreach (var weapon in mWeapons.Weapons) weapon.BulletData ??= GetBulletData(weapon.BulletId);
    }

    public void LoadWeapons()
    {
        mWeapons.Load();
        foreach (var weapon in mWeapons.Weapons) weapon.BulletData = GetBulletData(weapon.BulletId);
    }

    public WeaponData? GetWeaponDataWithId(string? weaponId) => mWeapons.Weapons.Find(w => w.Id == weaponId);

    /// <summary>Finds a weapon by the name of its template.</summary>
    public WeaponData? GetWeaponData(string? wid) => mWeapons.Weapons.Find(w => w.Wid == wid);
    public BulletData? GetBulletData(string? bulletId) => mBullets.Bullets.Find(b => b.Bid == bulletId);

    public WeaponData? GetWeapon(IHeroConfig heroConfig, int slot) =>
        heroConfig.WeaponIds.ElementAtOrDefault(slot) is { Length: > 0 } id ? GetWeaponDataWithId(id) : null;
}
