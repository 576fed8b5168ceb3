/*
 * Keeps the names of bot settings in one place, in two sets that share their endings:
 * c_health_engage and j_health_engage name the same setting. Each c_ name has a j_ partner, while
 * j_is_ai_perSecond and j_ai_rate have no c_ name.
 */
namespace Client;

/// <summary>Names of the settings of bots. Names with c_ are used in the behaviour trees, names with j_ in the file of difficulty levels.</summary>
public static class AiConfigStrings
{
    /// <summary>
    /// The values don't follow one pattern, so don't build one from another: it is "PowerUpUsage"
    /// in c_health_powerup but "PowerupUsageDanger" in c_health_power_danger.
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

    /// <summary>
    /// These must stay const, because AIDifficultyData uses them as attribute arguments. Changing a
    /// value without changing the file raises no error here: with another key than "h_eng",
    /// health_engage would just keep its default of 70.
    /// </summary>
    public const string
        j_health_powerup = "h_pw",
        j_health_revive = "h_rv",
        j_health_grass = "h_gr",
        j_health_engage = "h_eng",
        j_health_power_danger = "h_pw_d",
        j_health_revive_danger = "h_rv_d",
        j_health_grass_danger = "h_gr_d",
        j_chance_revive = "c_rv",
        j_chance_revive_danger = "c_rv_d",
        j_chance_follow_ally = "c_f_al",
        j_chance_strafing = "c_str",
        j_chance_shoot_start = "c_sh_st",
        j_chance_grenades = "c_gren",
        j_combat_aim_angle = "c_aim",
        j_combat_shoot_start_radius = "c_sh_st_rad",
        j_combat_ally_check_radius = "c_al_ch_rad",
        j_combat_fire_rate_min = "c_fire_min",
        j_combat_fire_rate_max = "c_fire_max",
        j_combat_grenade_delay = "c_gren_delay",
        j_is_ai_perSecond = "bt_per_sec",
        j_ai_rate = "bt_rate";
}
