namespace Protocol.Rooms;

/// <summary>Stats of a weapon in a slot of the player.</summary>
public sealed class HeroWeapon : Payload
{
    public string Id = "wp_dp";
    public int Damage = 20;

    /// <summary>How much each hit charges the super weapon.</summary>
    public float PowerGained = 2;

    /// <summary>Charge that the super weapon needs.</summary>
    public float RequiredPowerPoints = 1;

    /// <summary>Rounds at the start, in the weapon and in the spare magazines.</summary>
    public int Ammo = 50;

    /// <summary>Number of spare magazines at the start, without the one in the weapon.</summary>
    public int InitAmmonInMag = 5;
    public int MagSize = 10;

    /// <summary>Additional range, as a share of the normal range: 0.1 shoots 10 % farther.</summary>
    public float Farther;

    public HeroWeapon()
    {
    }

    public HeroWeapon(KeyValues sfsObj) => Read(sfsObj);

    public HeroWeapon(string id, int damage, float powerGained, float requiredPowerPoints, int ammo, int initAmmonInMag, int magSize)
    {
        Id = id;
        Damage = damage;
        PowerGained = powerGained;
        RequiredPowerPoints = requiredPowerPoints;
        Ammo = ammo;
        InitAmmonInMag = initAmmonInMag;
        MagSize = magSize;
    }

    /// <summary>The keys of this record.</summary>
    public static class Info
    {
        public const string IdKey = "wpid";
        public const string DamageKey = "dmg";
        public const string PowerGainedKey = "pg";
        public const string RequiredPowerKey = "rp";
        public const string AmmoKey = "am";
        public const string InitAmmoKey = "iamg";
        public const string MagSizeKey = "mag";
        public const string FartherKey = "far";
    }

    protected override void Walk(Fields fields)
    {
        fields.Text(Info.IdKey, ref Id);
        fields.Int(Info.DamageKey, ref Damage);
        fields.Float(Info.PowerGainedKey, ref PowerGained);
        fields.Float(Info.RequiredPowerKey, ref RequiredPowerPoints);
        fields.Int(Info.AmmoKey, ref Ammo);
        fields.Int(Info.InitAmmoKey, ref InitAmmonInMag);
        fields.Int(Info.MagSizeKey, ref MagSize);
        fields.Float(Info.FartherKey, ref Farther);
    }
}
