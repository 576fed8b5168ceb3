/*
 * Gathers the keys for difficulty settings as constants, so that code can refer to a setting
 * without repeating its string.
 */
namespace Client;

/// <summary>The values of a difficulty level that the trees of bots read.</summary>
public static class AiConfigStrings
{
    /// <summary>
    /// The strings are keys, not the settings' values, and their spelling can't be worked out from
    /// the constants or from each other: c_health_powerup contains "PowerUpUsage", but
    /// c_health_power_danger contains "PowerupUsageDanger". As constants, they are copied into
    /// assemblies that use them, so those must be rebuilt after a change.
    /// </summary>
    public const string
        c_health_powerup = "Config_HealthCheckForPowerUpUsage",
        c_health_revive = "Config_HealthCheckForRevive",
        c_health_grass = "Config_HealthCheckForGrassHeal",
        c_health_engage = "Config_HealthCheckForEngage",
        c_health_power_danger = "Config_HealthCheckForPowerupUsageDanger",
        c_health_revive_danger = "Config_HealthCheckForReviveDanger",
        c_health_grass_danger = "Config_HealthCheckForGrassHealDanger",
        c_chance_revive = "Config_ChanceRevive",
        c_chance_revive_danger = "Config_ChanceReviveDanger",
        c_chance_follow_ally = "Config_ChanceFollowAlly",
        c_chance_strafing = "Config_ChanceStrafing",
        c_chance_shoot_start = "Config_ShootStartProbability",
        c_chance_grenades = "Config_ChanceGrenades",
        c_combat_aim_angle = "Config_AimAccuracyAngle",
        c_combat_shoot_start_radius = "Config_ShootStartRadius",
        c_combat_ally_check_radius = "Config_AllyCheckRadius",
        c_combat_fire_rate_min = "Config_FireRateMin",
        c_combat_fire_rate_max = "Config_FireRateMax",
        c_combat_grenade_delay = "Config_GrenadeDelay";
}
