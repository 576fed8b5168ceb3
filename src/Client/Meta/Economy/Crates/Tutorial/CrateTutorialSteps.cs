namespace Client;

/// <summary>The way from a player's first crate to his hero's next level; the number is kept in the local store.</summary>
public enum CrateTutorialSteps
{
    CrateTap, CrateStartUnlock, CrateGemUnlockHint,
    HeroButtonClick, HeroClick, HeroCardsHint_1, HeroCardsHint_2, HeroUpgradeButtonClick, HeroUpgradePath_1, HeroUpgradePath_2,
    HeroMinorUpgrade_1, HeroMinorUpgradeButtonClick_1, HeroMinorUpgradeSuccess_1,
    HeroMinorUpgrade_2, HeroMinorUpgradeButtonClick_2, HeroMinorUpgradeSuccess_2,
    HeroMinorUpgrade_3, HeroMinorUpgradeButtonClick_3, HeroMinorUpgradeSuccess_3,
    HeroMajorUpgrade, HeroMajorUpgradeCardInfo, HeroMajorUpgradeButtonClick, HeroMajorUpgradeSuccess,
    HeroUpgradeBack, PlayAfterUpgrade,
}
