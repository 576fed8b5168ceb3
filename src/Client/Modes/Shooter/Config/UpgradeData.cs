namespace Client;

/// <summary>What an upgrade adds to the stats of a hero.</summary>
public sealed class UpgradeData
{
    public string upgradeId { get; set; } = "";
    public string HeroName { get; set; } = "";
    public float Damage { get; set; }
    public float MaxHealth { get; set; }
    public float MaxSpeed { get; set; }
    public int ScanRaduis { get; set; }
    public float HealthRegen { get; set; }
    /// <summary>Added to the time for which the hero's power-ups last, in seconds.</summary>
    public float AbilityCooldown { get; set; }

    public void Apply(PWPlayerConfig hero)
    {
        hero.MaxHealth += (int)MaxHealth;
        hero.MaxSpeed += MaxSpeed;
        hero.HealthRegen += (int)HealthRegen;
        hero.AbilityTimer += (int)(AbilityCooldown * 1000);
        foreach (var weapon in hero.WeaponConfigs ?? [])
        {
            weapon.ScanRaduis += ScanRaduis;
            weapon.BulletConfig.Damage += (int)Damage;
        }
    }
}
