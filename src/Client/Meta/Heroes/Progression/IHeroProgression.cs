using Upgrades;

namespace Client;

/// <summary>Gives access to the upgrade paths of heroes and the player's progress on them.</summary>
public interface IHeroProgression
{
    IItemPurchaseService<UpgradeTreeNodeData> PurchaseService { get; }
    bool CanPurchase(UpgradeTreeNodeData config, string baseHeroId);

    /// <summary>The upgrade to buy next: a new level, or a smaller upgrade before it. Null if the path is completed or the hero is locked.</summary>
    UpgradeTreeNodeData? GetNextStep(string baseHeroId);

    /// <summary>Whether the player has enough cards for the hero's next level, and can also pay for the next upgrade on the way there.</summary>
    bool CanTakeStep(string baseHeroId);
    bool IsUpgradeClaimed(UpgradeTreeNodeData config, IHeroConfig heroConfig);
    bool IsUpgradeUnlocked(UpgradeTreeNodeData config, string baseHeroId);
    List<Mod>? GetModsForProgressionConfig(UpgradeTreeElement? treeElement);
    Graph<UpgradeTreeNodeData>? GetProgressionPath(string baseHeroId);
    ModElement? GetMod(string modId);
    UpgradeTreeNodeData? GetTreeNodeForHeroLevel(string baseId, string heroLevelId);

    /// <summary>
    /// Number of tokens that it costs to reach the level of <paramref name="heroConfig"/>; 0 if no upgrade leads there. Players see the tokens as cards of the
    /// hero.
    /// </summary>
    int GetTokenCost(IHeroConfig heroConfig);

    /// <summary>Whether the hero has a next level and, if <paramref name="checkCurrency"/> is true, the player has enough cards for it.</summary>
    bool CanUpgrade(string baseId, bool checkCurrency);

    /// <summary>Builds the hero at its next level, with the stat change that comes with it; null at the highest level.</summary>
    IPlayerHero? GetNextUpgrade(string baseId);

    /// <summary>Builds the hero at the level after the given one, without the stat change that comes with it; null at the highest level.</summary>
    IPlayerHero? GetNextUpgrade(string baseId, int currentLevel);
    IPlayerHero? GetCurrentUpgradeLevel(string baseId);

    /// <summary>Builds the hero with the stats that it would have after an upgrade. Except at the highest level, it is also one level higher.</summary>
    IPlayerHero? GetNextUpgrade(IPlayerHero currentUpgrade, UpgradeTreeNodeData treeNodeData);
}
