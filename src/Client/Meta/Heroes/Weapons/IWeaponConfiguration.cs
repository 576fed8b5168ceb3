namespace Client;

/// <summary>Loads and finds weapons and their bullets.</summary>
public interface IWeaponConfiguration
{
    /// <summary>Loads the bullets. Weapons that already have a bullet keep it until <see cref="LoadWeapons"/> is called.</summary>
    void LoadBullets();
    void LoadWeapons();
    WeaponData? GetWeaponDataWithId(string? weaponId);
}
