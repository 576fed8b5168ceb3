using Quorrels.UI.Screens;
using static Client.CrateTutorialSteps;

namespace Client;

/// <summary>Decides whether the home screen continues the crate tutorial or reminds the player of a forgotten crate.</summary>
public static class CrateAdvice
{
    static GameManager Game => GameManager.GetInstance();
    static ProfileManager Profile => Game.ProfileManager;

    /// <summary>Sets the step of the crate tutorial that is due. Returns an action that shows the step, or null if none is due.</summary>
    public static async Task<Action?> CheckForCrateTutorial()
    {
        if (!Profile.IsFirstTimeTutorialShowed) return null;
        if (CrateTutorial.Instance is not { } tutorial) return null;
        if (Game.CrateManager is not { } crates) return null;
        // The tutorial also goes on if no crate can be unlocked, since one that the player started to unlock earlier may be ready by now.
        if (Game.CanCrateFTUEPlay(checkCrate: false) && await FindStep(crates) is { } step)
        {
            // Remembers the step that the player had reached: the hero screens leave out hints that came before it.
            tutorial.lastSeasionTutorialIndex = (int)HeroTutorial.Step;
            HeroTutorial.Step = step;
            return () => tutorial.CheckCrateTutorial(shouldReset: true);
        }
        bool isUpgradeDone = HeroTutorial.Step is >= HeroMajorUpgradeSuccess and <= PlayAfterUpgrade;
        return isUpgradeDone ? () => ShowLastStep(tutorial) : null;
    }

    /// <summary>Returns an action that reminds the player of a forgotten crate, or null. A crate from the last match isn't forgotten yet.</summary>
    public static Action? ReminderWhenDue(HomeScreen home)
    {
        if (!Profile.IsFirstTimeTutorialShowed) return null;
        if (Game.CrateManager is not { } crates) return null;
        bool areRemindersOn = CrateTutorial.Instance?.CanShowCrateReminder() == true;
        if (!areRemindersOn || Profile.CrateReminderCount > CrateTutorial.kLastReminder) return null;
        if (crates.GetCrateSlotToUnlock() is null) return null;
        bool isAnyForgotten = crates.GetCachedCrateSlots().Any(slot => slot.Data != null && !UnseenRewards.IsFromLastMatch(slot));
        return isAnyForgotten ? () => home.Crates.showReminder(reminderClosedCallback: null) : null;
    }

    /// <summary>The tutorial step that is due, or null. An affordable upgrade comes before a crate that can be unlocked or opened.</summary>
    static async Task<CrateTutorialSteps?> FindStep(CrateManager crates)
    {
        var fetched = await crates.FetchCrateSlots();
        // Players who can't pay for an upgrade aren't led to it, or they would be led there each time they return to the home screen.
        // Before the first match, the screen of the heroes can't be opened.
        bool canUpgrade = !Game.IsFirstMatch() && Game.CurrentHero is { } hero && Game.ProgressionManager?.CanTakeStep(hero.BaseId) == true;
        if (canUpgrade) return HeroButtonClick;
        if (fetched.Response?.FirstOrDefault(slot => slot.CanUnlock || slot.CanClaim) is not { } crate) return null;
        // Despite its name, the step of the hint about gems also asks the player to open a crate that is ready.
        return crate.CanUnlock ? CrateTap : CrateGemUnlockHint;
    }

    /// <summary>Skips the step that leads back from the upgrade, since the player is already at the home screen.</summary>
    static void ShowLastStep(CrateTutorial tutorial)
    {
        HeroTutorial.Step = PlayAfterUpgrade;
        tutorial.CheckCrateTutorial(shouldReset: true);
    }
}
