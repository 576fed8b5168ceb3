namespace Client;

/// <summary>Loads and finds weapons and their bullets.</summary>
public interface IWeaponConfiguration
{
    /// <summary>Loads the bullets. Call <see cref="LoadWeapons"/> afterwards, so that the weapons use them.</summary>
    void LoadBullets();
    void LoadWeapons();
    WeaponData? GetWeaponDataWithId(string? weaponId);
}
