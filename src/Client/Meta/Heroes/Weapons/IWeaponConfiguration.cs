namespace Client;

/// <summary>Finds weapons with what they shoot.</summary>
public interface IWeaponConfiguration
{
    /// <summary>Weapons keep their old bullets until they are read again too.</summary>
    void LoadBullets();
    void LoadWeapons();
    WeaponData? GetWeaponDataWithId(string? weaponId);
}
