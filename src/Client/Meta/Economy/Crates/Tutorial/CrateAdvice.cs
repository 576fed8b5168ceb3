using Quorrels.UI.Screens;
using static Client.CrateTutorialSteps;

namespace Client;

/// <summary>Decides what the home screen points at: a step of the crate lesson, a forgotten crate, or nothing.</summary>
public static class CrateAdvice
{
    static GameManager Game => GameManager.GetInstance();
    static ProfileManager Profile => Game.ProfileManager;

    public static async Task<Action?> CheckForCrateTutorial()
    {
        if (!Profile.IsFirstTimeTutorialShowed || CrateTutorial.Instance is not { } tutorial || Game.CrateManager is not { } crates) return null;
        // also for who has left in the middle: his crate may be ready by now
        bool isDue = Game.CanCrateFTUEPlay(false);
        var slots = isDue ? (await crates.FetchCrateSlots())?.Response : null;
        // who lacks the gold would be sent to the path at each return, and the heroes' door opens with the first match
        bool canUpgrade = isDue && !Game.IsFirstMatch() && Game.CurrentHero is { } hero
            && Game.ProgressionManager?.CanTakeStep(hero.BaseId) == true;
        var step = StepFor(slots ?? [], canUpgrade);
        if (step != null) (tutorial.lastSeasionTutorialIndex, HeroLesson.Step) = (Profile.CrateFTUECount, step.Value);
        if (step != null || HeroLesson.Step is >= HeroMajorUpgradeSuccess and <= PlayAfterUpgrade) return () => CheckCrateTutorial(tutorial);
        return null;
    }

    /// <summary>How to hold a forgotten crate under the player's nose. One that his last match has brought is not forgotten yet.</summary>
    public static Action? ReminderWhenDue(HomeScreen home)
    {
        if (!Profile.IsFirstTimeTutorialShowed || Game.CrateManager is not { } crates || CrateTutorial.Instance?.CanShowCrateReminder() != true) return null;
        bool isForgotten = crates.GetCrateSlotToUnlock() != null && Profile.CrateReminderCount <= CrateTutorial.kLastReminder
            && crates.GetCachedCrateSlots().Any(slot => slot.Data != null && !UnseenRewards.IsFromLastMatch(slot));
        return isForgotten ? () => home.Crates.showReminder(null) : null;
    }

    /// <summary>An upgrade that can be paid comes before any crate. A crate that counts down calls by itself when it is ready.</summary>
    static CrateTutorialSteps? StepFor(IEnumerable<IBattleCaseSlot> slots, bool canUpgrade) =>
        canUpgrade ? HeroButtonClick
        : slots.FirstOrDefault(slot => slot.CanUnlock || slot.CanClaim) is not { } crate ? null
        : crate.CanUnlock ? CrateTap : CrateGemUnlockHint;

    static void CheckCrateTutorial(CrateTutorial tutorial)
    {
        if (HeroLesson.Step >= HeroMajorUpgradeSuccess) HeroLesson.Step = PlayAfterUpgrade;
        tutorial.CheckCrateTutorial(true);
    }
}
