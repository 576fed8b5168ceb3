namespace Client;

/// <summary>Steps of the tutorial, from a player's first crate to the next level of their hero. Their numbers are saved in the local storage.</summary>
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
