using Quorrels.UI;
using static Client.CrateTutorialSteps;

namespace Client;

/// <summary>Decides what the home screen points at: a step of the crate lesson, a forgotten crate, or nothing.</summary>
public static class CrateAdvice
{
    static GameManager Game => GameManager.GetInstance();
    static ProfileManager Profile => Game.ProfileManager;

    public static async Task CheckForCrateTutorial(CrateSlotsView crateSlots)
    {
        if (!Profile.IsFirstTimeTutorialShowed || CrateTutorial.Instance is not { } tutorial || Game.CrateManager is not { } crates) return;
        bool hasCrate = Game.CanCrateFTUEPlay(true);
        var slots = hasCrate ? (await crates.FetchCrateSlots())?.Response : null;
        if (!crateSlots.IsAlive()) return;
        bool canUpgrade = Game.CanCrateFTUEPlay(false) && Game.CurrentHero is { } hero
            && Game.ProgressionManager?.CanUpgrade(hero.BaseId, true) == true;
        var step = StepFor(slots ?? [], canUpgrade);
        if (step != null) (tutorial.lastSeasionTutorialIndex, HeroLesson.Step) = (Profile.CrateFTUECount, step.Value);
        if (step != null || HeroLesson.Step is >= HeroMajorUpgradeSuccess and <= PlayAfterUpgrade) CheckCrateTutorial(tutorial);
        else if (crates.GetCrateSlotToUnlock() != null && Profile.CrateReminderCount <= CrateTutorial.kLastReminder && tutorial.CanShowCrateReminder())
        {
            if (UIManager.Instance.GetTopScreen()?.id != ScreenId.PumblePassScreenId) crateSlots.showReminder(Promote);
        }
        else if (!tutorial.IsTutorialPlaying()) Promote();
    }

    /// <summary>An upgrade that can be paid comes before any crate.</summary>
    static CrateTutorialSteps? StepFor(IEnumerable<IBattleCaseSlot> slots, bool canUpgrade) =>
        canUpgrade ? HeroButtonClick
        : slots.FirstOrDefault(slot => slot.CanUnlock || slot.IsUnlockInProgress || slot.CanClaim) is not { } crate ? null
        : crate.CanUnlock ? CrateTap : CrateGemUnlockHint;

    static void Promote() => QZPopUpManager.Instance?.ShowPopupOnHomeScreen();

    static void CheckCrateTutorial(CrateTutorial tutorial)
    {
        if (HeroLesson.Step >= HeroMajorUpgradeSuccess) HeroLesson.Step = PlayAfterUpgrade;
        tutorial.CheckCrateTutorial(true);
    }
}
