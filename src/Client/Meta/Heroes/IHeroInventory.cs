namespace Client;

/// <summary>The heroes of one player.</summary>
public interface IHeroInventory
{
    void Refresh();
    int HerosOwnedCount { get; }

    /// <summary>Returns the hero at the level that it has now; null for an unknown id.</summary>
    IPlayerHero? GetCurrentUpgradeLevel(string baseId);
    List<IPlayerHero> GetOwnedHeros();
    List<IPlayerHero> GetUnlockedHeros();
    List<IPlayerHero> GetSupportedHeros();
    bool IsHeroUnlocked(IHeroConfig hero);
    bool IsHeroEquipped(string? heroId);
    string? GetEquippedHeroId();
    bool IsHeroUnlocked(HeroData hero);
    void EquipHero(IHeroConfig hero, Action<bool>? callback);
    IPlayerHero? GetCurrentHero();
    int GetAvailableHeroTokens(string token);

    /// <summary>Returns the ids of the heroes that were unlocked since the last call.</summary>
    List<string> TakeNewHeroes();
}
