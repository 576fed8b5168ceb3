using Quorrels.UI;

namespace Client;

/// <summary>Decides what the home screen points at: a step of the crate lesson, a forgotten crate, or nothing.</summary>
public static class CrateAdvice
{
    public const int kUnlockStep = 0, kOpenStep = 2, kUpgradeStep = 3, kPlayStep = 24;

    const int kLastUpgradeStep = 21;

    static GameManager Game => GameManager.GetInstance();
    static ProfileManager Profile => Game.ProfileManager;

    public static async Task CheckForCrateTutorial(CrateSlotsView crateSlots)
    {
        if (!Profile.IsFirstTimeTutorialShowed || CrateTutorial.Instance is not { } tutorial || Game.CrateManager is not { } crates) return;
        bool hasCrate = Game.CanCrateFTUEPlay(true);
        var slots = hasCrate ? (await crates.FetchCrateSlots())?.Response : null;
        if (!crateSlots.IsAlive()) return;
        bool canUpgrade = Game.CanCrateFTUEPlay(false) && Game.HeroManager?.CurrentHeroInventory?.GetCurrentHero() is { } hero
            && Game.ProgressionManager?.CanUpgrade(hero.BaseId, true) == true;
        int? step = StepFor(slots ?? [], canUpgrade);
        if (step != null) (tutorial.lastSeasionTutorialIndex, Profile.CrateFTUECount) = (Profile.CrateFTUECount, step.Value);
        if (step != null || Profile.CrateFTUECount is > kLastUpgradeStep and <= kPlayStep) CheckCrateTutorial(tutorial);
        else if (crates.GetCrateSlotToUnlock() != null && Profile.CrateReminderCount <= CrateTutorial.kLastReminder && tutorial.CanShowCrateReminder())
        {
            if (UIManager.Instance.GetTopScreen()?.id.name != "PumblePassScreen") crateSlots.showReminder(Promote);
        }
        else if (!tutorial.IsTutorialPlaying()) Promote();
    }

    /// <summary>An upgrade that can be paid comes before any crate.</summary>
    public static int? StepFor(IEnumerable<IBattleCaseSlot> slots, bool canUpgrade) =>
        canUpgrade ? kUpgradeStep
        : slots.FirstOrDefault(slot => slot.CanUnlock || slot.IsUnlockInProgress || slot.CanClaim) is not { } crate ? null
        : crate.CanUnlock ? kUnlockStep : kOpenStep;

    static void Promote() => QZPopUpManager.Instance?.ShowPopupOnHomeScreen();

    static void CheckCrateTutorial(CrateTutorial tutorial)
    {
        if (Profile.CrateFTUECount > kLastUpgradeStep) Profile.CrateFTUECount = kPlayStep;
        tutorial.CheckCrateTutorial(true);
    }
}
