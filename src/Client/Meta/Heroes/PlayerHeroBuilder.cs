/*
 * Turns stored ids and a player's inventory into a complete PlayerHero. The public overloads
 * differ in how they find the hero and its level, and in what they do when that fails; Build then
 * assembles stats, avatar and guns. The inventory may be null in most of them, which leaves out
 * the equipped skin and ownership.
 */
namespace Client;

/// <summary>Builds heroes with the upgrades, skins and weapons that a player has for them.</summary>
public sealed class PlayerHeroBuilder(IHeroService heroes, ISkinService skins, IPlayerStatsBuilder stats)
{
    const string kDefaultBaseId = "IGS-1";

    /// <summary>
    /// Read anew by each build, so a replaced builder affects only heroes built afterwards.
    /// </summary>
    IPlayerStatsBuilder mStats = stats;

    /// <summary>Replaces the builder that calculates the statistics of heroes and weapons.</summary>
    public void AddBuilder(IPlayerStatsBuilder builder) => mStats = builder;

    public IPlayerHero? BuildPlayerHero(IHeroConfig config, IPlayerItemInventory? itemInventory) =>
        BuildPlayerHero(config.Id, itemInventory?.GetEquippedSkinId(config.BaseId), itemInventory);

    /// <summary>Builds a hero from the id of a level or the hero's base id. An unknown id gives the default hero.</summary>
    public IPlayerHero? BuildPlayerHero(string? heroId, string? skinId, IPlayerItemInventory? itemInventory)
    {
        var catalogue = heroes.HeroConfiguration;
        var level = catalogue.GetHeroLevel(heroId);
        // The id is tried as a level first. If it is no level, it is taken as a base id, and the
        // hero gets its starting level below.
        var hero = catalogue.GetHeroDataWithBaseId(level?.BaseId ?? heroId);
        if (hero is null)
        {
            hero = catalogue.GetHeroDataWithBaseId(kDefaultBaseId);
            // A level found for an unknown hero must not be carried over to the default hero.
            level = null;
        }
        level ??= catalogue.GetStartingLevelWithBaseId(hero?.BaseId);
        return hero is null || level is null ? null : Build(hero, level, skinId, itemInventory);
    }

    public IPlayerHero? BuildPlayerHero(IPlayerItemInventory itemInventory)
    {
        var catalogue = heroes.HeroConfiguration;
        var level = catalogue.GetHeroLevel(itemInventory.GetEquippedHeroId()) ?? catalogue.GetStartingLevelWithBaseId(kDefaultBaseId);
        return BuildPlayerHero(level, itemInventory);
    }

    /// <summary>
    /// Unlike the overload that takes ids, this one returns null for an unknown hero instead of the
    /// default one.
    /// </summary>
    public IPlayerHero? BuildPlayerHero(HeroLevelData? level, IPlayerItemInventory? itemInventory)
    {
        if (level is null || heroes.HeroConfiguration.GetHeroDataWithBaseId(level.BaseId) is not { } hero) return null;
        return Build(hero, level, itemInventory?.GetEquippedSkinId(hero.BaseId), itemInventory);
    }

    public IPlayerHero? BuildPlayerHeroWithId(string id, string skinId) => BuildPlayerHero(id, skinId, heroes.ItemInventory);

    PlayerHero Build(HeroData hero, HeroLevelData level, string? skinId, IPlayerItemInventory? record)
    {
        var config = new HeroConfig(hero, level);
        var built = new PlayerHero(config, mStats.BuildCharacterStats(hero, record));
        // Despite its name, IsLocked is true for unlocked heroes.
        if (record is not null) built.IsLocked = record.IsItemUnlocked(hero.BaseId);
        built.AddAvatar(new HeroAvatar(hero, skins.Configuration.GetSkin(skinId)));
        for (int slot = 0; slot < config.WeaponIds.Length; slot++)
        {
            // A slot without weapon or bullet data is skipped but keeps its number, so later
            // weapons don't move up; GetWeaponEquipment then gives Gun.Default for it.
            if (heroes.WeaponConfiguration.GetWeaponDataWithId(config.WeaponIds[slot]) is not { BulletData: { } bullet } weapon) continue;
            var weaponStats = mStats.BuildWeaponStats(slot, weapon, hero, record);
            bool isOwned = record?.IsItemOwned(weapon.Id) ?? false;
            built.AddEquipment(slot, PlayerHeroExtensions.kGun, new Gun(weapon, bullet, weaponStats, slot, isOwned));
        }
        return built;
    }
}
