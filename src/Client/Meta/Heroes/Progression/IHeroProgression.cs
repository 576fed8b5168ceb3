using Upgrades;

namespace Client;

/// <summary>Gives access to the upgrade paths of heroes and the player's progress on them.</summary>
public interface IHeroProgression
{
    IItemPurchaseService<UpgradeTreeNodeData> PurchaseService { get; }
    bool CanPurchase(UpgradeTreeNodeData config, string baseHeroId);

    /// <summary>The next upgrade that the hero can get: a new level or a smaller upgrade before it. Null if there is none.</summary>
    UpgradeTreeNodeData? GetNextStep(string baseHeroId);

    /// <summary>
    /// Whether the player has enough cards for the hero's next level, and can also pay for the next upgrade on the way there. Only then is the hero
    /// shown as ready to upgrade.
    /// </summary>
    bool CanTakeStep(string baseHeroId);
    bool IsUpgradeClaimed(UpgradeTreeNodeData config, IHeroConfig heroConfig);
    bool IsUpgradeUnlocked(UpgradeTreeNodeData config, string baseHeroId);
    List<Mod>? GetModsForProgressionConfig(UpgradeTreeElement? treeElement);
    Graph<UpgradeTreeNodeData>? GetProgressionPath(string baseHeroId);
    ModElement? GetMod(string modId);
    UpgradeTreeNodeData? GetTreeNodeForHeroLevel(string baseId, string heroLevelId);
    int GetTokenCost(IHeroConfig heroConfig);
    bool CanUpgrade(string baseId, bool checkCurrency);
    IPlayerHero? GetNextUpgrade(string baseId);
    IPlayerHero? GetNextUpgrade(string baseId, int currentLevel);
    IPlayerHero? GetCurrentUpgradeLevel(string baseId);
    IPlayerHero? GetNextUpgrade(IPlayerHero currentUpgrade, UpgradeTreeNodeData treeNodeData);
}
