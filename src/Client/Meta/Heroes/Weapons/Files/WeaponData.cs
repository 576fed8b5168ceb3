using System.Text.Json.Serialization;

namespace Client;

/// <summary>A weapon as described in the weapons file. All times are in seconds.</summary>
public sealed class WeaponData : Data
{
    [JsonPropertyName("id")] public string Id { get; set; } = "";

    /// <summary>Name of the file in <c>content/objects</c> with the weapon's look.</summary>
    [JsonPropertyName("wpid")] public string Wid { get; set; } = "";
    [JsonPropertyName("wpname")] public string weaponName { get; set; } = "";
    [JsonPropertyName("icon")] public string icon { get; set; } = "";
    [JsonPropertyName("desc")] public string description { get; set; } = "";
    [JsonPropertyName("blid")] public string BulletId { get; set; } = "";
    [JsonPropertyName("rlt")] public float reloadTime { get; set; }
    [JsonPropertyName("dlbf")] public float delayBeforeUse { get; set; }
    [JsonPropertyName("tbu")] public float timeBetweenUses { get; set; }
    [JsonPropertyName("bl")] public int burstLength { get; set; }
    [JsonPropertyName("btbs")] public float burstTimeBetweenShots { get; set; }
    [JsonPropertyName("mag")] public int magazineSize { get; set; } = 1;

    /// <summary>Number of spare magazines at the start, without the one in the weapon.</summary>
    [JsonPropertyName("iamg")] public int initalAmmoInMags { get; set; } = 3;
    [JsonPropertyName("mxammo")] public int maxAmmoAvailable { get; set; } = 500;
    [JsonPropertyName("amps")] public int ammoConsumedPerShot { get; set; } = 1;
    [JsonPropertyName("rcfr")] public int recoilForce { get; set; } = 1;
    [JsonPropertyName("pps")] public int projectilesPerShot { get; set; } = 1;
    [JsonPropertyName("spread"), JsonConverter(typeof(PointConverter))] public Vector3 spread { get; set; }
    [JsonPropertyName("rspread")] public bool RandomSpread { get; set; }
    [JsonPropertyName("cmdist")] public int CameraOrthographicSize { get; set; } = 10;
    [JsonPropertyName("qrld")] public float quickReloadDuration { get; set; } = 2;
    [JsonPropertyName("aaimrad")] public int ScanRaduis { get; set; } = 15;
    [JsonPropertyName("aaimint")] public float ScanInterval { get; set; } = 0.5f;
    [JsonPropertyName("aaim")] public bool AllowAutoAim { get; set; } = true;
    [JsonPropertyName("acs")] public bool AllowContinuousShoot { get; set; } = true;

    /// <summary>How much each hit charges the super weapon, whatever its damage.</summary>
    [JsonPropertyName("powg")] public float PowerGainPerDamage { get; set; } = 5;

    /// <summary>Charge that the super weapon needs.</summary>
    [JsonPropertyName("rpowg")] public float RequiredPowerGain { get; set; } = 125;
    [JsonIgnore] public BulletData? BulletData { get; set; }
}
