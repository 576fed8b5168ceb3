using Quorrels.UI.Screens;
using static Client.CrateTutorialSteps;

namespace Client;

/// <summary>Decides whether the home screen continues the crate tutorial or reminds the player of a forgotten crate.</summary>
public static class CrateAdvice
{
    static GameManager Game => GameManager.GetInstance();
    static ProfileManager Profile => Game.ProfileManager;

    /// <summary>Returns an action that continues the crate tutorial, or null if no step is due.</summary>
    public static async Task<Action?> CheckForCrateTutorial()
    {
        if (!Profile.IsFirstTimeTutorialShowed || CrateTutorial.Instance is not { } tutorial || Game.CrateManager is not { } crates) return null;
        // Players who left the tutorial halfway are included: their crate may be ready by now.
        bool isDue = Game.CanCrateFTUEPlay(false);
        var slots = isDue ? (await crates.FetchCrateSlots())?.Response : null;
        // Without enough gold the player would be sent to the upgrades at each return. Heroes can't be opened before the first match.
        bool canUpgrade = isDue && !Game.IsFirstMatch() && Game.CurrentHero is { } hero
            && Game.ProgressionManager?.CanTakeStep(hero.BaseId) == true;
        var step = StepFor(slots ?? [], canUpgrade);
        if (step != null)
        {
            tutorial.lastSeasionTutorialIndex = Profile.CrateFTUECount;
            HeroTutorial.Step = step.Value;
        }
        if (step != null || HeroTutorial.Step is >= HeroMajorUpgradeSuccess and <= PlayAfterUpgrade) return () => CheckCrateTutorial(tutorial);
        return null;
    }

    /// <summary>Returns an action that reminds the player of a forgotten crate, or null. A crate from the last match isn't forgotten yet.</summary>
    public static Action? ReminderWhenDue(HomeScreen home)
    {
        if (!Profile.IsFirstTimeTutorialShowed || Game.CrateManager is not { } crates || CrateTutorial.Instance?.CanShowCrateReminder() != true) return null;
        bool isForgotten = crates.GetCrateSlotToUnlock() != null && Profile.CrateReminderCount <= CrateTutorial.kLastReminder
            && crates.GetCachedCrateSlots().Any(slot => slot.Data != null && !UnseenRewards.IsFromLastMatch(slot));
        return isForgotten ? () => home.Crates.showReminder(null) : null;
    }

    /// <summary>The next tutorial step, or null. An affordable upgrade comes first. A crate that is unlocking announces itself when ready.</summary>
    static CrateTutorialSteps? StepFor(IEnumerable<IBattleCaseSlot> slots, bool canUpgrade)
    {
        if (canUpgrade) return HeroButtonClick;
        if (slots.FirstOrDefault(slot => slot.CanUnlock || slot.CanClaim) is not { } crate) return null;
        return crate.CanUnlock ? CrateTap : CrateGemUnlockHint;
    }

    static void CheckCrateTutorial(CrateTutorial tutorial)
    {
        if (HeroTutorial.Step >= HeroMajorUpgradeSuccess) HeroTutorial.Step = PlayAfterUpgrade;
        tutorial.CheckCrateTutorial(true);
    }
}
