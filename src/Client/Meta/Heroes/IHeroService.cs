namespace Client;

/// <summary>
/// Gives access to the data of heroes and weapons, and to the player's heroes. A base id such as "IGS-1" stands for a hero, and a hero id such as "IGS-1-2" for
/// the hero at a certain level.
/// </summary>
public interface IHeroService
{
    IPlayerStatsBuilder? PlayerStatsBuilder { get; }
    IPlayerItemInventory? ItemInventory { get; }
    IWeaponConfiguration WeaponConfiguration { get; }
    IHeroConfiguration HeroConfiguration { get; }
    IHeroInventory? CurrentHeroInventory { get; }
    IBotConfiguration BotConfiguration { get; }
    IHeroConfig? BuildHeroConfigWithHeroId(string? id);
    IHeroConfig? BuildHeroConfigForHeroToken(string? tokenId);
    IHeroConfig? BuildHeroConfigWithBaseId(string? baseId);
    Dictionary<string, object?> GetAnalyticsParametersForHero(IPlayerHero hero, bool includeStats);
    IPlayerHero? BuildPlayerHero(IHeroConfig config, IPlayerItemInventory? itemInventory);
    IPlayerHero? BuildPlayerHero(string? heroId, string? skinId, IPlayerItemInventory? itemInventory);

    /// <summary>Builds the hero that the owner of the inventory has equipped.</summary>
    IPlayerHero? BuildPlayerHero(IPlayerItemInventory itemInventory);

    /// <summary>Builds a hero with the upgrades of the signed-in player.</summary>
    IPlayerHero? BuildPlayerHeroWithId(string id, string skinId);
    IPlayerHero? BuildPlayerHeroForHeroToken(string? tokenId);
    void AddInventory(IPlayerItemInventory itemInventory);
    void AddBuilder(IPlayerStatsBuilder builder);

    /// <summary>The heroes of any player, for example of one whose profile is shown.</summary>
    IHeroInventory? GetHeroInventory(IPlayerItemInventory playerGame);
}
