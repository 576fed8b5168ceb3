/*
 * Owns the configuration of heroes, weapons and bots, and is the entry point for building heroes.
 * The BuildHeroConfig methods turn a level id, base id or token into a hero paired with a level,
 * from configuration alone. The BuildPlayerHero methods hand over to the builder that AddBuilder
 * creates, and give null before that. AddInventory then sets up the signed-in player's heroes,
 * while GetHeroInventory makes a separate inventory on each call.
 */
namespace Client;

/// <summary>Holds the data of all heroes and weapons, and the heroes of the signed-in player.</summary>
public sealed class HeroService(ISkinService skinService, HeroSystemDataTracker? dataTracker = null) : IHeroService
{
    internal const string kDefaultHero = "IGS-1-1";

    /// <summary>
    /// Null until AddBuilder is called, which is why the methods that build player heroes can
    /// return null.
    /// </summary>
    PlayerHeroBuilder? mHeroBuilder;

    public IHeroConfiguration HeroConfiguration { get; } = new HeroConfiguration();
    public IWeaponConfiguration WeaponConfiguration { get; } = new Heros.WeaponConfiguration();
    public IBotConfiguration BotConfiguration { get; } = new BotConfiguration();
    public IHeroInventory? CurrentHeroInventory { get; private set; }
    public IPlayerItemInventory? ItemInventory { get; private set; }
    public IPlayerStatsBuilder? PlayerStatsBuilder { get; private set; }

    /// <summary>
    /// "IGS-1-2" is found as a level. "IGS-1" is not, so it falls through to the starting level of
    /// that hero. The result is null if neither lookup knows the id.
    /// </summary>
    public IHeroConfig? BuildHeroConfigWithHeroId(string? id)
    {
        // The skin that players start with is that of the default hero.
        if (id == CustomizatonInfo.DefaultSkinId) id = kDefaultHero;
        // The id may be that of a certain level, or of the hero as such.
        return Config(HeroConfiguration.GetHeroLevel(id) ?? HeroConfiguration.GetStartingLevelWithBaseId(id));
    }

    public IHeroConfig? BuildHeroConfigWithBaseId(string? baseId) => Config(HeroConfiguration.GetStartingLevelWithBaseId(baseId));

    public IHeroConfig? BuildHeroConfigForHeroToken(string? tokenId) =>
        HeroConfiguration.GetHeroDataForToken(tokenId) is { } hero ? new HeroConfig(hero, HeroConfiguration.GetStartingLevelWithBaseId(hero.BaseId)) : null;

    /// <summary>
    /// Describes the hero and its primary gun. Entries that have no source, such as the name of a
    /// missing gun, are left out rather than set to null, so callers can't count on every key.
    /// </summary>
    public Dictionary<string, object?> GetAnalyticsParametersForHero(IPlayerHero hero, bool includeStats)
    {
        var config = hero.Configuration;
        var parameters = new Dictionary<string, object?>
        {
            ["heroName"] = config.HeroName,
            ["heroLevel"] = config.Level,
            ["heroType"] = config.HeroClass.ToString(),
            ["heroRarity"] = config.Rarity,
        };
        var gun = hero.GetWeaponEquipment(Gun.PrimarySlot);
        if (gun.GunConfiguration is not null) parameters["heroWeaponName"] = gun.Name;
        if (!includeStats) return parameters;
        // Damage and range belong to the weapon, so they are added only if it has stats. The
        // values below come from the hero.
        if (gun.WeaponStats is { } weapon)
        {
            parameters["heroDamage"] = weapon.GetStat(StatId.DAMAGE).Value;
            parameters["heroAutoaimrange"] = weapon.GetStat(StatId.RANGE).Value;
        }
        parameters["heroHealthregen"] = hero.CharacterStats.GetStat(StatId.HEALTHREGEN).Value;
        parameters["heroabilityCooldown"] = hero.CharacterStats.GetStat(StatId.ABILITYTIMER).Value;
        parameters["heroHealth"] = hero.CharacterStats.GetStat(StatId.HEALTH).Value;
        return parameters;
    }

    public IPlayerHero? BuildPlayerHero(IHeroConfig config, IPlayerItemInventory? itemInventory) => mHeroBuilder?.BuildPlayerHero(config, itemInventory);
    public IPlayerHero? BuildPlayerHero(string? heroId, string? skinId, IPlayerItemInventory? itemInventory) =>
        mHeroBuilder?.BuildPlayerHero(heroId, skinId, itemInventory);
    public IPlayerHero? BuildPlayerHero(IPlayerItemInventory itemInventory) => mHeroBuilder?.BuildPlayerHero(itemInventory);
    public IPlayerHero? BuildPlayerHeroWithId(string id, string skinId) => mHeroBuilder?.BuildPlayerHeroWithId(id, skinId);

    /// <summary>
    /// Goes from the token to the hero, then to its starting level, and builds from that level's id
    /// without a skin or inventory. Null if either lookup fails.
    /// </summary>
    public IPlayerHero? BuildPlayerHeroForHeroToken(string? tokenId)
    {
        if (HeroConfiguration.GetHeroDataForToken(tokenId) is not { } hero) return null;
        if (HeroConfiguration.GetStartingLevelWithBaseId(hero.BaseId) is not { } level) return null;
        return BuildPlayerHero(level.Id, skinId: "", itemInventory: null);
    }

    public void AddInventory(IPlayerItemInventory itemInventory)
    {
        ItemInventory = itemInventory;
        // An existing inventory is kept and only gets the new record, so holders of the object
        // stay connected and heroes already known aren't reported as new again. Its built heroes
        // change at its next Refresh.
        if (CurrentHeroInventory is HeroInventory existing) existing.ReplaceRecord(itemInventory);
        else if (mHeroBuilder is not null) CurrentHeroInventory = new HeroInventory(itemInventory, mHeroBuilder, HeroConfiguration, dataTracker);
    }

    /// <summary>Sets how statistics are calculated. Must be called before <see cref="AddInventory"/>, which builds heroes.</summary>
    public void AddBuilder(IPlayerStatsBuilder builder)
    {
        PlayerStatsBuilder = builder;
        // A later call affects only what is built through this service from then on. An inventory
        // that exists already keeps the builder it was created with.
        mHeroBuilder = new PlayerHeroBuilder(this, skinService, builder);
    }

    /// <summary>
    /// No tracker is passed, so looking at these heroes doesn't alter the data that is counted for
    /// missions.
    /// </summary>
    public IHeroInventory? GetHeroInventory(IPlayerItemInventory playerGame) =>
        mHeroBuilder is null ? null : new HeroInventory(playerGame, mHeroBuilder, HeroConfiguration);

    /// <summary>
    /// Pairs a level with the data of its hero. Null if the level is null or its base id has no
    /// hero data.
    /// </summary>
    HeroConfig? Config(HeroLevelData? level)
    {
        if (level is null || HeroConfiguration.GetHeroDataWithBaseId(level.BaseId) is not { } hero) return null;
        return new HeroConfig(hero, level);
    }
}
