namespace Client;

/// <summary>An upgrade on a hero's path, with its current state.</summary>
/// <param name="Level">The level that a major upgrade leads to; 0 for minor upgrades.</param>
/// <param name="Extras">The optional upgrades beside this one.</param>
public sealed record UpgradeRow(UpgradeTreeNodeData Node, IPlayerHero Hero, int Index,
    int Level, bool IsClaimed, bool IsUnlocked, List<UpgradeTreeNodeData> Extras)
{
    const float kProgressBeforeBoard = 0.02f, kProgressAtSign = 0.5f;

    /// <summary>True if this is the upgrade to buy next.</summary>
    public bool IsCurrent => IsUnlocked && !IsClaimed;

    /// <summary>
    /// Share of this upgrade's section of the path that the hero has completed. The path is drawn as a railway track, on which the hero's train waits in front
    /// of the board of a major upgrade, so as not to cover the board.
    /// </summary>
    public float Progress
    {
        get
        {
            if (IsClaimed) return 1;
            if (!IsCurrent) return 0;
            return Node.IsMajor ? kProgressBeforeBoard : kProgressAtSign;
        }
    }

    /// <summary>The tutorial step that asks for this upgrade; null if there is none or the player can't buy the upgrade now.</summary>
    public CrateTutorialSteps? TutorialStep => IsCurrent && CanPay ? HeroTutorial.StepOfRow(Hero, Index) : null;

    bool CanPay => (Node.TreeElement.Currencies ?? []).TrueForAll(price => price.Value <= PurchaseManager.Instance.GetWalletDetails(price.Type));

    public static UpgradeRow Make(IHeroProgression progression, Upgrades.Node<UpgradeTreeNodeData> step, IPlayerHero hero, int index, int level)
    {
        var extras = step.Neighbors!.Select(next => next!.Value).Where(next => !next.ConfigElement.IsRequired).ToList();
        bool isClaimed = progression.IsUpgradeClaimed(step.Value, hero.Configuration);
        bool isUnlocked = progression.IsUpgradeUnlocked(step.Value, hero.BaseId);
        return new(step.Value, hero, index, level, isClaimed, isUnlocked, extras);
    }
}
