namespace Client;

/// <summary>A weapon with the stats that it has for one character of a match. Times are in seconds.</summary>
public sealed class MMProjectileWeaponConfig
{
    public string Id { get; set; } = "";
    public string weaponAddress { get; set; } = "";
    public string weaponName { get; set; } = "";
    public string description { get; set; } = "";

    /// <summary>Greatest angle of the shots to either side, in degrees. Only Z is used.</summary>
    public Vector3 spread { get; set; }
    public bool RandomSpread { get; set; }
    public int burstLength { get; set; } = 1;
    public float burstTimeBetweenShots { get; set; }
    public int magazineSize { get; set; } = 1;
    public int initialAmmoInMags { get; set; }
    public int recoilForce { get; set; }
    public float reloadTime { get; set; }
    public float delayBeforeUse { get; set; }
    public int maxAmmoAvailable { get; set; }
    public int projectilesPerShot { get; set; } = 1;
    public float quickReloadDuration { get; set; }
    public float ScanInterval { get; set; } = 0.5f;
    public int ScanRaduis { get; set; }
    public float timeBetweenUses { get; set; }
    public float requiredPowerGain { get; set; }
    public float powerGainPerDamage { get; set; }
    public int ammoConsumedPerShot { get; set; } = 1;
    public int CameraOrthographicSize { get; set; } = 10;
    public Sprite? icon { get; set; }
    public bool AllowAutoAim { get; set; } = true;
    public PWBulletConfig BulletConfig { get; set; } = new();
}
