using System.Globalization;

namespace Client;

/// <summary>Describes upgrades, and finds and formats their values.</summary>
static class UpgradeTexts
{
    const string healthFormate = "Increases the health of {0}", healthReginFormate = "Increases the rate at which {0} regains health per second in bushes",
        WeaponDamageFormate = "Increases the damage of {0}'s {1}weapon", WeaponRangeFormate = "Increases the range of {0}'s {1}weapon",
        WeaponDurationFormate = "Increases the duration of {0}'s {1}weapon", WeaponAmmoFormate = "Increases the Ammo capacity of {0}'s {1}weapon",
        PowerUpFormate = "Increases the duration of Power-ups during games", PowerPointFormate = "Used for purchasing power item upgrades",
        ItemSlotFormate = "Add a new slot to equip power items during games";

    /// <summary>Id of the upgrade's first stat change. Without one, the kind of item that the upgrade unlocks.</summary>
    public static string TypeOf(UpgradeTreeNodeData node) => node.FirstMod is { } mod ? mod.Link.ModElementId : node.TreeElement.UnlockType;

    public static bool IsOfWeapon(string type) => type is "IGW-DMG" or "IGW-RNG" or "IGW-DUR" or "IGW-AMMO";

    /// <summary>Slot of the weapon that the upgrade improves. For other upgrades, this is the slot of the primary weapon.</summary>
    public static int WeaponOf(UpgradeTreeNodeData node) =>
        node.FirstMod is { AppliedTo: not "" and not LinkedMod.Primary } ? Gun.SuperSlot : Gun.PrimarySlot;

    public static string Describe(UpgradeTreeNodeData node, IPlayerHero hero, HeroSkinData? skin)
    {
        string type = TypeOf(node);
        if (type == UpgradeSigns.Skin) return ScriptLocalization.Get(skin?.Description ?? "");
        if (type == UpgradeSigns.Weapon) return ScriptLocalization.Get(hero.GetWeaponEquipment(Gun.SuperSlot).GunConfiguration?.description ?? "");
        string text = type switch
        {
            "IGW-DMG" => WeaponDamageFormate,
            "IGW-RNG" => WeaponRangeFormate,
            "IGW-DUR" => WeaponDurationFormate,
            "IGW-AMMO" => WeaponAmmoFormate,
            "IGS-HLTH" => healthFormate,
            "IGS-REGEN" => healthReginFormate,
            "IGS-PUD" => PowerUpFormate,
            "IGP-CPP" => PowerPointFormate,
            UpgradeSigns.Slot => ItemSlotFormate,
            _ => node.ConfigElement.Description,
        };
        return ScriptLocalization.Format(text, hero.Configuration.HeroName.ToUpperInvariant(), WeaponOf(node) == Gun.PrimarySlot ? "" : "Super ");
    }

    public static float GetUpgradeValue(string type, IPlayerHero hero, int weaponSlotType)
    {
        var gun = hero.GetWeaponEquipment(weaponSlotType);
        float OfGun(string stat) => gun.WeaponStats?.GetStat(stat).Value ?? 0;
        float OfHero(string stat) => MathF.Round(hero.CharacterStats.GetStat(stat).Value);
        return type switch
        {
            "IGW-DMG" => MathF.Round(OfGun(StatId.DAMAGE)),
            // The range is calculated from the speed in the bullets' file, where 10 stands for one unit per second.
            "IGW-RNG" => OfGun(StatId.RANGE) / 10,
            "IGW-DUR" => MathF.Round(OfGun(StatId.DURATION)),
            "IGW-AMMO" => HeroLook.Shots(gun),
            "IGS-HLTH" => OfHero(StatId.HEALTH),
            "IGS-REGEN" => OfHero(StatId.HEALTHREGEN),
            "IGS-PUD" => OfHero(StatId.ABILITYTIMER),
            _ => 0,
        };
    }

    /// <summary>Formats a value. Ranges are written in metres, and the duration of power-ups in seconds.</summary>
    public static string Write(string type, float value) => type switch
    {
        "IGW-RNG" => value.ToString("0.00", CultureInfo.InvariantCulture) + " m",
        "IGS-PUD" => (value / 1000).ToString("0.0#", CultureInfo.InvariantCulture) + " s",
        _ => value.ToString(CultureInfo.InvariantCulture),
    };
}
