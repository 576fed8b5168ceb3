namespace Client;

/// <summary>Owns the catalogue of heroes and weapons, and the signed-in player's heroes.</summary>
public sealed class HeroService(ISkinService skinService, HeroSystemDataTracker? dataTracker = null) : IHeroService
{
    internal const string kDefaultHero = "IGS-1-1";
    const string kNoHero = "IGS-000";

    PlayerHeroBuilder? mHeroBuilder;

    public IHeroConfiguration HeroConfiguration { get; } = new HeroConfiguration();
    public IWeaponConfiguration WeaponConfiguration { get; } = new Heros.WeaponConfiguration();
    public IBotConfiguration BotConfiguration { get; } = new BotConfiguration();
    public IHeroInventory? CurrentHeroInventory { get; private set; }
    public IPlayerItemInventory? ItemInventory { get; private set; }
    public IPlayerStatsBuilder? PlayerStatsBuilder { get; private set; }

    public IHeroConfig? BuildHeroConfigWithHeroId(string? id)
    {
        if (id == kNoHero) id = kDefaultHero;
        return Config(HeroConfiguration.GetHeroLevel(id) ?? HeroConfiguration.GetStartingLevelWithBaseId(id));
    }

    public IHeroConfig? BuildHeroConfigWithBaseId(string? baseId) => Config(HeroConfiguration.GetStartingLevelWithBaseId(baseId));

    public IHeroConfig? BuildHeroConfigForHeroToken(string? tokenId) =>
        HeroConfiguration.GetHeroDataForToken(tokenId) is { } hero ? new HeroConfig(hero, HeroConfiguration.GetStartingLevelWithBaseId(hero.BaseId)) : null;

    public Dictionary<string, object?> GetAnalyticsParametersForHero(IPlayerHero hero, bool includeStats)
    {
        var config = hero.Configuration;
        var told = new Dictionary<string, object?>
        {
            ["heroName"] = config.HeroName,
            ["heroLevel"] = config.Level,
            ["heroType"] = config.HeroClass.ToString(),
            ["heroRarity"] = config.Rarity,
        };
        var gun = hero.GetWeaponEquipment(0);
        if (gun.GunConfiguration is not null) told["heroWeaponName"] = gun.Name;
        if (!includeStats) return told;
        if (gun.WeaponStats is { } weapon)
        {
            told["heroDamage"] = weapon.GetStat(StatId.DAMAGE).Value;
            told["heroAutoaimrange"] = weapon.GetStat(StatId.RANGE).Value;
        }
        told["heroHealthregen"] = hero.CharacterStats.GetStat(StatId.HEALTHREGEN).Value;
        told["heroabilityCooldown"] = hero.CharacterStats.GetStat(StatId.ABILITYTIMER).Value;
        told["heroHealth"] = hero.CharacterStats.GetStat(StatId.HEALTH).Value;
        return told;
    }

    public IPlayerHero? BuildPlayerHero(IHeroConfig config, IPlayerItemInventory? itemInventory) => mHeroBuilder?.BuildPlayerHero(config, itemInventory);
    public IPlayerHero? BuildPlayerHero(string? heroId, string? skinId, IPlayerItemInventory? itemInventory) =>
        mHeroBuilder?.BuildPlayerHero(heroId, skinId, itemInventory);
    public IPlayerHero? BuildPlayerHero(IPlayerItemInventory itemInventory) => mHeroBuilder?.BuildPlayerHero(itemInventory);
    public IPlayerHero? BuildPlayerHeroWithId(string id, string skinId) => mHeroBuilder?.BuildPlayerHeroWithId(id, skinId);

    public IPlayerHero? BuildPlayerHeroForHeroToken(string? tokenId) =>
        HeroConfiguration.GetHeroDataForToken(tokenId) is { } hero && HeroConfiguration.GetStartingLevelWithBaseId(hero.BaseId) is { } level
            ? BuildPlayerHero(level.Id, "", null)
            : null;

    public void AddInventory(IPlayerItemInventory itemInventory)
    {
        ItemInventory = itemInventory;
        if (CurrentHeroInventory is HeroInventory mine) mine.Follow(itemInventory);
        else if (mHeroBuilder is not null) CurrentHeroInventory = new HeroInventory(itemInventory, mHeroBuilder, HeroConfiguration, dataTracker);
    }

    /// <summary>Comes before the inventory, which builds heroes.</summary>
    public void AddBuilder(IPlayerStatsBuilder builder)
    {
        PlayerStatsBuilder = builder;
        mHeroBuilder = new PlayerHeroBuilder(this, skinService, builder);
    }

    public IHeroInventory? GetHeroInventory(IPlayerItemInventory playerGame) =>
        mHeroBuilder is null ? null : new HeroInventory(playerGame, mHeroBuilder, HeroConfiguration);

    HeroConfig? Config(HeroLevelData? level) =>
        level is not null && HeroConfiguration.GetHeroDataWithBaseId(level.BaseId) is { } hero ? new HeroConfig(hero, level) : null;
}
