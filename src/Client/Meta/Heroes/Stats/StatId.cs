/*
 * Names the string keys under which hero and weapon stats are addressed. Several, such as "rlt"
 * and "mag", are also JSON names in WeaponData, and "spd", "dmg" and "life" in BulletData, so keep
 * both sides equal.
 */
namespace Client;

/// <summary>Ids of the stats of heroes and weapons.</summary>
public static class StatId
{
    public const string HEALTH = "hlt", HEALTHREGEN = "hrgn", POWERUPCOOLDOWN = "cool", RESPAWN_TIMER = "rspt", DAMAGE = "dmg", DURATION = "dur",
        SPEED = "spd", LIFETIME = "life", ABILITYTIMER = "pcdt", RELOADTIME = "rlt", DELAY_BEFORE_USE = "dlbf", TIME_BETWEEN_USE = "tbu",
        REQ_POWER_GAIN = "rpowg", BURST_LENGTH = "bl", BURST_BET_SHOTS = "btbs", MAG_SIZE = "mag", INIT_AMMO_MAGS = "iamg", MAX_AMMO = "mxammo",
        AMMO_PER_SHOT = "amps", RECOIL_FORCE = "rcfr", PROJECTILE_PER_SHOT = "pps", SCAN_RADIUS = "aaimrad", SCAN_INTERVAL = "aaimint",
        RANGE = "rng", POWER_GAIN_PER_DMG = "powg", AMMO = "ammo";
}
