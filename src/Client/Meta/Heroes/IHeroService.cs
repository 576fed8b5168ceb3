namespace Client;

/// <summary>Gives access to the data of heroes and weapons, and to the player's heroes.</summary>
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
    IPlayerHero? BuildPlayerHero(IPlayerItemInventory itemInventory);
    IPlayerHero? BuildPlayerHeroWithId(string id, string skinId);
    IPlayerHero? BuildPlayerHeroForHeroToken(string? tokenId);
    void AddInventory(IPlayerItemInventory itemInventory);
    void AddBuilder(IPlayerStatsBuilder builder);
    IHeroInventory? GetHeroInventory(IPlayerItemInventory playerGame);
}
