/*
 * Copies bot settings into the named variables of one behaviour tree. `SetDataFromConfig` keeps a
 * level's data and writes it at once, and `SetConfigInTree` can be called again to write the same
 * values anew. Until a level has arrived, the tree gets the defaults of `AIDifficultyData`,
 * overlaid with the configured list.
 */
namespace Client;

/// <summary>Writes the settings of a difficulty level into a bot's behaviour tree.</summary>
public sealed class AiSetConfig : Component
{
    [Field] BehaviorTree treeRefrence = null!;
    [Field] AiConfiguratorSO mWithoutLevel = null!;

    /// <summary>
    /// Null until a level has been assigned, which makes `SetConfigInTree` use the defaults.
    /// </summary>
    AIDifficultyData? mData;
    bool Is_Per_sec;
    float bot_exec_rate;

    public void SetDataFromConfig(AIDifficultyData? aiData)
    {
        // Null keeps the earlier level and writes nothing, not even the defaults.
        if (aiData is null) return;
        mData = aiData;
        // These copies must be made before `SetConfigInTree`, which takes the interval from them
        // and not from `mData`.
        Is_Per_sec = aiData.is_bot_per_sec;
        bot_exec_rate = aiData.bot_exec_rate;
        SetConfigInTree();
    }

    public void SetConfigInTree()
    {
        if (mData is null)
        {
            // The defaults come first, since the settings for bots without a level may not contain all values.
            Write(new AIDifficultyData(), treeRefrence);
            foreach (var value in mWithoutLevel.ConfigValues) treeRefrence.Set(AiConfigMapper.GetStringForConfig(value.Type), value.Value);
            // Leaves before the shared interval is touched, so a bot without a level doesn't
            // change the pace of the others.
            return;
        }
        // Despite its name, the rate is an interval in seconds, which all behaviour trees share. At 0 they run in each frame.
        bool hasInterval = Is_Per_sec && bot_exec_rate > 0;
        // The last bot with a level sets the pace for all. A rate of 0.2 gives 0.2 seconds if the
        // flag is set, and 0 if it isn't.
        BehaviorTree.Interval = hasInterval ? bot_exec_rate : 0;
        Write(mData, treeRefrence);
    }

    /// <summary>
    /// Writes the full set each time, so no value of an earlier level stays behind in these
    /// variables.
    /// </summary>
    static void Write(AIDifficultyData data, BehaviorTree tree)
    {
        tree.Set(AiConfigStrings.c_health_powerup, data.health_powerup);
        tree.Set(AiConfigStrings.c_health_revive, data.health_revive);
        tree.Set(AiConfigStrings.c_health_grass, data.health_grass);
        tree.Set(AiConfigStrings.c_health_engage, data.health_engage);
        tree.Set(AiConfigStrings.c_health_power_danger, data.health_power_danger);
        tree.Set(AiConfigStrings.c_health_revive_danger, data.health_revive_danger);
        tree.Set(AiConfigStrings.c_health_grass_danger, data.health_grass_danger);
        tree.Set(AiConfigStrings.c_chance_revive, data.chance_revive);
        tree.Set(AiConfigStrings.c_chance_revive_danger, data.chance_revive_danger);
        tree.Set(AiConfigStrings.c_chance_follow_ally, data.chance_follow_ally);
        tree.Set(AiConfigStrings.c_chance_strafing, data.chance_strafing);
        tree.Set(AiConfigStrings.c_chance_shoot_start, data.chance_shoot_start);
        tree.Set(AiConfigStrings.c_chance_grenades, data.chance_grenades);
        tree.Set(AiConfigStrings.c_combat_aim_angle, data.combat_aim_angle);
        tree.Set(AiConfigStrings.c_combat_shoot_start_radius, data.combat_shoot_start_radius);
        tree.Set(AiConfigStrings.c_combat_ally_check_radius, data.combat_ally_check_radius);
        tree.Set(AiConfigStrings.c_combat_fire_rate_min, data.combat_fire_rate_min);
        tree.Set(AiConfigStrings.c_combat_fire_rate_max, data.combat_fire_rate_max);
        tree.Set(AiConfigStrings.c_combat_grenade_delay, data.combat_grenade_delay);
    }
}
