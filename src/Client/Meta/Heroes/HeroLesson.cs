namespace Client;

/// <summary>The part of the crate tutorial that plays on the hero screens: three small steps along the path and one new level.</summary>
static class HeroLesson
{
    const int kRowsOfLevel = 4, kStepsOfRow = 3;

    public static bool IsDue => GameManager.GetInstance().CanCrateFTUEPlay(false);

    public static CrateTutorialSteps Step
    {
        get => (CrateTutorialSteps)GameManager.GetInstance().ProfileManager.CrateFTUECount;
        set => GameManager.GetInstance().ProfileManager.CrateFTUECount = (int)value;
    }

    /// <summary>How far the player had come before the home screen sent him here again.</summary>
    public static CrateTutorialSteps Reached => (CrateTutorialSteps)(CrateTutorial.Instance?.lastSeasionTutorialIndex ?? 0);

    /// <summary>Who has found the way before it was shown is taught from there on.</summary>
    public static void ContinueFrom(CrateTutorialSteps here)
    {
        if (Step >= CrateTutorialSteps.HeroButtonClick && Step < here) Step = here;
        Continue();
    }

    public static void Continue() => CrateTutorial.Instance?.CheckCrateTutorial(true);

    /// <summary>The step that asks for a tap on that row of the path; none for rows that the lesson does not visit.</summary>
    public static CrateTutorialSteps? StepOfRow(IPlayerHero hero, int index)
    {
        int position = index - 1 - (hero.Configuration.Level == 1 ? 0 : kRowsOfLevel);
        return IsDue && position is >= 0 and < kRowsOfLevel ? CrateTutorialSteps.HeroMinorUpgrade_1 + kStepsOfRow * position : null;
    }

    /// <summary>Without a step the mark is off.</summary>
    public static void Mark(CrateTutorialObject mark, CrateTutorialSteps? step)
    {
        mark.Enabled = false;
        if (step is null) return;
        mark.tutorialStep = step.Value;
        mark.Enabled = true;
    }
}
