namespace Client;

/// <summary>The part of the crate tutorial that takes place on the hero screens: three small upgrades and a new level.</summary>
static class HeroTutorial
{
    const int kRowsPerLevel = 4;

    public static bool IsDue => GameManager.GetInstance().CanCrateFTUEPlay(checkCrate: false);

    public static CrateTutorialSteps Step
    {
        get => (CrateTutorialSteps)GameManager.GetInstance().ProfileManager.CrateFTUECount;
        set => GameManager.GetInstance().ProfileManager.CrateFTUECount = (int)value;
    }

    /// <summary>The step that the player had reached before the home screen last set <see cref="Step"/>.</summary>
    public static CrateTutorialSteps ReachedStep => (CrateTutorialSteps)(CrateTutorial.Instance?.lastSeasionTutorialIndex ?? 0);

    /// <summary>Continues the tutorial. If the player has come to step <paramref name="here"/> without being led, skips the hero steps before it.</summary>
    public static void ContinueFrom(CrateTutorialSteps here)
    {
        if (Step >= CrateTutorialSteps.HeroButtonClick && Step < here) Step = here;
        Continue();
    }

    public static void Continue() => CrateTutorial.Instance?.CheckCrateTutorial(shouldReset: true);

    /// <summary>The tutorial step that asks the player to tap a row of the upgrade path; null if there is none.</summary>
    public static CrateTutorialSteps? StepOfRow(IPlayerHero hero, int index)
    {
        if (!IsDue) return null;
        // Row 0 stands for level 1. The tutorial leads to level 2. It leads on to level 3 only if the setting UpgradeFtueLevel is at least 2.
        int firstRow = hero.Configuration.Level == 1 ? 1 : 1 + kRowsPerLevel;
        return (index - firstRow) switch
        {
            0 => CrateTutorialSteps.HeroMinorUpgrade_1,
            1 => CrateTutorialSteps.HeroMinorUpgrade_2,
            2 => CrateTutorialSteps.HeroMinorUpgrade_3,
            3 => CrateTutorialSteps.HeroMajorUpgrade,
            _ => null,
        };
    }

    /// <summary>Sets the step of the tutorial in which a button is highlighted. Without a step, it is never highlighted.</summary>
    public static void Mark(CrateTutorialObject mark, CrateTutorialSteps? step)
    {
        // Ends the highlight of the previous step.
        mark.Enabled = false;
        if (step is null) return;
        mark.tutorialStep = step.Value;
        mark.Enabled = true;
    }
}
