/*
 * Flattens a hero and its guns into key-value objects, or into the record that rooms use. ToSFS
 * for a hero reads its stats and nests one entry per owned gun, which ToSFS for equipment builds.
 * ToHero fills the typed record from the same stats and adds the damage of the primary gun. Both
 * use the same Round helpers, so a stat that is rounded has the same whole number in the two
 * forms.
 */
using Protocol;

namespace Client;

/// <summary>Converts heroes and weapons to the data that the server receives.</summary>
public static class HeroDataExtensions
{
    public const string HERO_TYPE = "typ", ABILITY_TIMER = "pcdt", HEALTH_REGEN = "hlt_rgn", RESPAWN_SPEED = "rsp_spd", SKIN_ID = "skid";

    public static KeyValues ToSFS(this IPlayerHero playerHero)
    {
        var stats = playerHero.CharacterStats;
        var weapons = new KeyValues();
        // Counts only the guns that are sent, so the keys run "0", "1", "2" without gaps even when
        // other equipment is skipped in between.
        int count = 0;
        foreach (var equipment in playerHero.Equipments?.Values.AsEnumerable() ?? [])
        {
            if (equipment is not { Type: EquipmentTypeId.GUN, IsOwned: true }) continue;
            weapons.PutObject($"{count}", equipment.ToSFS());
            count++;
        }
        var hero = new KeyValues()
            .PutUtf("hid", playerHero.Configuration.Id)
            .PutInt("hlt", Round(stats, StatId.HEALTH))
            .PutFloat("spd", stats.GetStat(StatId.SPEED).Value)
            .PutInt(RESPAWN_SPEED, Round(stats, StatId.RESPAWN_TIMER))
            .PutInt(HEALTH_REGEN, Round(stats, StatId.HEALTHREGEN))
            .PutInt(HERO_TYPE, (int)playerHero.Configuration.HeroClass)
            .PutInt(ABILITY_TIMER, Round(stats, StatId.ABILITYTIMER))
            .PutObject("w", weapons);
        // The key is left out when there is no skin, whereas ToHero sends an empty id.
        if (playerHero.HeroAvatar?.SkinId is { Length: > 0 } skin) hero.PutUtf(SKIN_ID, skin);
        return hero;
    }

    public static KeyValues ToSFS(this IEquipment equipment)
    {
        // Equipment without stats is read through an empty ItemStats, so the lines below need no
        // null checks.
        var stats = equipment.WeaponStats ?? new ItemStats();
        // INIT_AMMO_MAGS is the number of magazines in reserve. One more is in the weapon.
        float magazines = stats.GetStat(StatId.INIT_AMMO_MAGS).Value + 1;
        // With 3 magazines in reserve and a size of 30, this is (3 + 1) * 30 = 120. The factors
        // aren't rounded yet, so the total can differ from one worked out from the sent values: a
        // size of 7.5 with 1 in reserve sends 15 as ammo, but 8 as mag.
        float ammo = magazines * stats.GetStat(StatId.MAG_SIZE).Value;
        return new KeyValues()
            .PutUtf("wid", equipment.Id)
            .PutInt("dmg", Round(stats, StatId.DAMAGE))
            .PutInt("mag", Round(stats, StatId.MAG_SIZE))
            .PutInt("iamg", Round(stats, StatId.INIT_AMMO_MAGS))
            .PutInt("amps", Round(stats, StatId.AMMO_PER_SHOT))
            .PutInt("btbs", Round(stats, StatId.BURST_BET_SHOTS))
            // These two are whole numbers as well, but are sent as floats.
            .PutFloat("rpowg", Round(stats, StatId.REQ_POWER_GAIN))
            .PutFloat("powg", Round(stats, StatId.POWER_GAIN_PER_DMG))
            .PutInt("ammo", Round(ammo));
    }

    /// <summary>Converts a hero to the data that rooms use.</summary>
    public static Protocol.Rooms.Hero ToHero(this IPlayerHero playerHero)
    {
        var config = playerHero.Configuration;
        var stats = playerHero.CharacterStats;
        return new()
        {
            heroAvatarId = config.Id,
            health = Round(stats, StatId.HEALTH),
            speed = stats.GetStat(StatId.SPEED).Value,
            damage = Round(playerHero.GetWeaponEquipment(Gun.PrimarySlot).WeaponStats ?? new ItemStats(), StatId.DAMAGE),
            respawn_speed = Round(stats, StatId.RESPAWN_TIMER),
            healthRegen = Round(stats, StatId.HEALTHREGEN),
            powerUpCooldownTimer = Round(stats, StatId.ABILITYTIMER),
            level = config.Level,
            type = (int)config.HeroClass,
            heroSkinId = playerHero.HeroAvatar?.SkinId ?? "",
        };
    }

    /// <summary>Rounds to the nearest integer, and halves to the even neighbour.</summary>
    internal static int Round(float value) => (int)MathF.Round(value);
    /// <summary>
    /// A stat of 2.5 gives 2, and one of 3.5 gives 4.
    /// </summary>
    internal static int Round(IItemStats stats, string id) => Round(stats.GetStat(id).Value);
    /// <summary>
    /// Goes down to the next whole number, also below zero: 2.9 gives 2, and -0.5 gives -1.
    /// </summary>
    internal static int Floor(IItemStats stats, string id) => (int)MathF.Floor(stats.GetStat(id).Value);
}
