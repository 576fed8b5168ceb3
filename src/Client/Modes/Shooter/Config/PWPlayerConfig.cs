namespace Client;

/// <summary>A hero with the stats that it has for one character of a match.</summary>
public sealed class PWPlayerConfig
{
    public string BaseId { get; set; } = "";
    public string PlayerId { get; set; } = "";
    public string Name { get; set; } = "";
    public string Desc { get; set; } = "";
    public string Rarity { get; set; } = "";
    public PlayerType Type { get; set; }
    public int Stars { get; set; }
    public int MaxHealth { get; set; }
    public float MaxSpeed { get; set; }
    /// <summary>Time from a knock-out to the respawn, in milliseconds.</summary>
    public int RespawnTimer { get; set; }
    /// <summary>Health that the hero regains each second in a bush.</summary>
    public int HealthRegen { get; set; }
    public Vector3 WeaponAttachmentPosition { get; set; }
    public MMProjectileWeaponConfig? WeaponConfig { get; set; }
    public string skeletonId { get; set; } = "";
    public string animatorId { get; set; } = "";
    public string DefaultSkinName { get; set; } = "";
    public float ProgressBarHeight { get; set; }
    public float EffectsScale { get; set; } = 1;
    /// <summary>Time for which the hero's power-ups last, in milliseconds.</summary>
    public int AbilityTimer { get; set; } = 10000;
    /// <summary>One for each weapon slot.</summary>
    public List<MMProjectileWeaponConfig>? WeaponConfigs { get; set; }
    public int HeroLevel { get; set; }

    public MMProjectileWeaponConfig? GetWeaponConfig(int slot) => WeaponConfigs?.ElementAtOrDefault(slot) ?? WeaponConfig;
}
