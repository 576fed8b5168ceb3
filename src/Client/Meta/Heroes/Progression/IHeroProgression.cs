using Upgrades;

namespace Client;

/// <summary>Answers what lies on a hero's path and how far he has come.</summary>
public interface IHeroProgression
{
    IItemPurchaseService<UpgradeTreeNodeData> PurchaseService { get; }
    bool CanPurchase(UpgradeTreeNodeData config, string baseHeroId);

    /// <summary>What comes next on his path: a level, or a small step before it. Null at its end.</summary>
    UpgradeTreeNodeData? GetNextStep(string baseHeroId);

    /// <summary>He has the cards for his next level, and what comes next on the way there can be paid now: only then he is called ready.</summary>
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
