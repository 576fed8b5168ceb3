/*
 * Translates typed settings to tree variable names, so that `AiSetConfig` can write a configured
 * list by name.
 */
using static Client.AiConfigStrings;
using static Client.AiEnums;

namespace Client;

/// <summary>Maps bot settings to the names of the variables that behaviour trees read.</summary>
public static class AiConfigMapper
{
    /// <summary>
    /// Each present member has its own arm. A member added without one would be written under the
    /// fallback name, and its real variable would keep its old value.
    /// </summary>
    public static string GetStringForConfig(Config type) => type switch
    {
        Config.FireRateMin => c_combat_fire_rate_min,
        Config.FireRateMax => c_combat_fire_rate_max,
        Config.ShootStartRadius => c_combat_shoot_start_radius,
        Config.AllyCheckRadius => c_combat_ally_check_radius,
        Config.ShootStartProbability => c_chance_shoot_start,
        Config.HealthCheckForGrassHeal => c_health_grass,
        Config.HealthCheckForPowerUpUsage => c_health_powerup,
        Config.AimAccuracyAngle => c_combat_aim_angle,
        _ => "Config_Default",
    };
}
