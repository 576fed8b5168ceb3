namespace Client;

/// <summary>A step as the path shows it now.</summary>
/// <param name="Level">The level that a big step leads to, 0 for small ones.</param>
public sealed record UpgradeRow(UpgradeTreeNodeData Node, IPlayerHero Hero, int Index,
    int Level, bool IsClaimed, bool IsUnlocked, List<UpgradeTreeNodeData> Extras)
{
    const float kBeforeBoard = 0.02f;

    /// <summary>The one to buy next.</summary>
    public bool IsCurrent => IsUnlocked && !IsClaimed;

    /// <summary>How far along this stretch the hero is; he waits before a board, not in front of it.</summary>
    public float Progress => IsClaimed ? 1 : !IsCurrent ? 0 : Node.IsMajor ? kBeforeBoard : 0.5f;

    /// <summary>The coach only points at what can be bought now.</summary>
    public CrateTutorialSteps? LessonStep => IsCurrent && CanPay ? HeroLesson.StepOfRow(Hero, Index) : null;

    bool CanPay => Node.TreeElement.Currencies?.All(price => price.Value <= PurchaseManager.Instance.GetWalletDetails(price.Type)) != false;

    public static UpgradeRow Make(IHeroProgression progression, Upgrades.Node<UpgradeTreeNodeData> step, IPlayerHero hero, int index, int level)
    {
        var extras = step.Neighbors!.Select(next => next!.Value).Where(next => !next.ConfigElement.IsRequired).ToList();
        return new(step.Value, hero, index, level, progression.IsUpgradeClaimed(step.Value, hero.Configuration),
            progression.IsUpgradeUnlocked(step.Value, hero.BaseId), extras);
    }
}
