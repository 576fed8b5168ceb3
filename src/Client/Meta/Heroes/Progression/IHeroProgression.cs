using Upgrades;

namespace Client;

/// <summary>Answers what lies on a hero's path and how far he has come.</summary>
public interface IHeroProgression
{
    IItemPurchaseService<UpgradeTreeNodeData> PurchaseService { get; }
    bool CanPurchase(UpgradeTreeNodeData config, string baseHeroId);

    /// <summary>The next step of his path can be paid now.</summary>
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
