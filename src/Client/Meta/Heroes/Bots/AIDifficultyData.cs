/*
 * Holds one difficulty level as it is read from JSON. BotDifficultyData owns the list of levels
 * and finds one by its Id. The attributes tie each property to a key in the file, so properties
 * can be renamed freely but keys can't. A key that is missing from the file leaves the property at
 * its initial value: 70 for health_engage, and 0 or false where no value is given.
 */
using System.Text.Json.Serialization;
using static Client.AiConfigStrings;

namespace Client;

/// <summary>The settings of bots at one difficulty level.</summary>
public sealed class AIDifficultyData
{
    [JsonPropertyName("Id")] public string Id { get; set; } = "";

    // Bots ignore the settings from here to hidingProbability, except for CanUsePowerUp.
    [JsonPropertyName("rad")] public float DetectionRadiusMultiplier { get; set; }
    [JsonPropertyName("tbu")] public float TimeBetweenUsesMultiplier { get; set; }
    [JsonPropertyName("acc")] public bool IsAccuracyEnabled { get; set; }
    [JsonPropertyName("minacc")] public float MinimalAccuracyMultiplier { get; set; }
    [JsonPropertyName("maxacc")] public float MaxAccuracyMultiplier { get; set; }
    [JsonPropertyName("hlts")] public bool IsHaltAndShootEnabled { get; set; }
    [JsonPropertyName("ddsht")] public float DirectionTimeInShooting { get; set; }
    [JsonPropertyName("minhlt")] public float MinimumHaltDuration { get; set; }
    [JsonPropertyName("maxhlt")] public float MaximumHaltDuration { get; set; }
    [JsonPropertyName("sprdmult")] public float RandomSpreadMultiplier { get; set; }
    [JsonPropertyName("minsprd")] public float MinRandomSpread { get; set; }
    [JsonPropertyName("maxsprd")] public float MaxRandomSpread { get; set; }
    [JsonPropertyName("mindl")] public float MinDelayToShoot { get; set; }
    [JsonPropertyName("maxdl")] public float MaxDelayToShoot { get; set; }
    /// <summary>
    /// The bounds of two ranges alternate here: this one belongs with MaxFollowAllyDuration, and
    /// MinPatrolDuration with MaxPatrolDuration.
    /// </summary>
    [JsonPropertyName("minflwalytime")] public float MinFollowAllyDuration { get; set; }
    [JsonPropertyName("minptrltime")] public float MinPatrolDuration { get; set; }
    [JsonPropertyName("maxflwalytime")] public float MaxFollowAllyDuration { get; set; }
    [JsonPropertyName("maxptrltime")] public float MaxPatrolDuration { get; set; }
    [JsonPropertyName("minhidtime")] public float MinHidingTime { get; set; }
    [JsonPropertyName("maxhidtime")] public float MaxHidingTime { get; set; }
    [JsonPropertyName("pwrup")] public bool CanUsePowerUp { get; set; }
    /// <summary>
    /// A whole number, unlike the chance_ settings below. A value such as 0.5 in the file can't be
    /// read into an int.
    /// </summary>
    [JsonPropertyName("flwalypr")] public int followAllyProbability { get; set; }
    [JsonPropertyName("hidpr")] public int hidingProbability { get; set; }

    // All health values are in percent. Their defaults of 0.25 are therefore tiny, but the file has a value for each level.
    [JsonPropertyName(j_health_powerup)] public float health_powerup { get; set; } = 50;
    [JsonPropertyName(j_health_revive)] public float health_revive { get; set; } = 50;
    [JsonPropertyName(j_health_grass)] public float health_grass { get; set; } = 50;
    [JsonPropertyName(j_health_engage)] public float health_engage { get; set; } = 70;
    [JsonPropertyName(j_health_power_danger)] public float health_power_danger { get; set; } = 0.25f;
    [JsonPropertyName(j_health_revive_danger)] public float health_revive_danger { get; set; } = 0.25f;
    [JsonPropertyName(j_health_grass_danger)] public float health_grass_danger { get; set; } = 0.25f;
    /// <summary>
    /// The defaults of the chances are fractions of 1, not percentages like the health values
    /// above. So 0.5 is an even chance here, but would be half a percent as a health value.
    /// </summary>
    [JsonPropertyName(j_chance_revive)] public float chance_revive { get; set; } = 0.5f;
    [JsonPropertyName(j_chance_revive_danger)] public float chance_revive_danger { get; set; } = 0.25f;
    [JsonPropertyName(j_chance_follow_ally)] public float chance_follow_ally { get; set; } = 1;
    [JsonPropertyName(j_chance_strafing)] public float chance_strafing { get; set; } = 0.25f;
    [JsonPropertyName(j_chance_shoot_start)] public float chance_shoot_start { get; set; } = 0.75f;
    [JsonPropertyName(j_chance_grenades)] public float chance_grenades { get; set; } = 0.75f;
    [JsonPropertyName(j_combat_aim_angle)] public float combat_aim_angle { get; set; } = 10;
    [JsonPropertyName(j_combat_shoot_start_radius)] public float combat_shoot_start_radius { get; set; } = 25;
    [JsonPropertyName(j_combat_ally_check_radius)] public float combat_ally_check_radius { get; set; } = 25;
    /// <summary>
    /// Lower end of a range that ends at combat_fire_rate_max. The two are read separately and not
    /// compared here: if the file gave only a minimum of 0.9, the maximum would stay at 0.7, below
    /// it.
    /// </summary>
    [JsonPropertyName(j_combat_fire_rate_min)] public float combat_fire_rate_min { get; set; } = 0.3f;
    [JsonPropertyName(j_combat_fire_rate_max)] public float combat_fire_rate_max { get; set; } = 0.7f;
    [JsonPropertyName(j_combat_grenade_delay)] public float combat_grenade_delay { get; set; } = 1;
    /// <summary>
    /// The property, its constant and its key all have different names. The file only knows the
    /// key, "bt_per_sec".
    /// </summary>
    [JsonPropertyName(j_is_ai_perSecond)] public bool is_bot_per_sec { get; set; }
    [JsonPropertyName(j_ai_rate)] public float bot_exec_rate { get; set; } = 0.2f;
}
