namespace Client;

/// <summary>Leads a new player from button to button: all is dark but what he is to tap next.</summary>
public sealed class CrateTutorial : MonoBehaviourSingletonPersistentOnAwake<CrateTutorial>
{
    /// <summary>After so many reminders a player knows that crates must be started.</summary>
    public const int kLastReminder = 4;

    const float kFade = 0.2f, kDark = 0.65f, kFreesPurse = 260;

    [Field] Node m_overlay = null!;
    [Field] FadeGroup mFade = null!;
    [Field] Graphic mDarkness = null!;
    [Field] Node mCoach = null!;
    [Field] Label mHint = null!;

    readonly List<CrateTutorialObject> tutorialItems = [];
    int currentTutorialIndex;
    bool _isTutorialPlaying;
    bool _canShowCrateReminder = true;

    /// <summary>Scripts that play the game are not taught.</summary>
    public static bool IsSkipped { get; set; }

    /// <summary>The step at which the player stood before the home screen chose another.</summary>
    public int lastSeasionTutorialIndex { get; set; }

    static ProfileManager Profile => GameManager.GetInstance().ProfileManager;
    static bool MayTeach => !IsSkipped && Profile.IsFirstTimeTutorialShowed;

    public bool IsTutorialPlaying() => _isTutorialPlaying;

    /// <summary>Only what is lit can be tapped. A step that waits under another screen holds nobody up there.</summary>
    public bool IsShown => m_overlay.Active;

    public bool CanShowCrateReminder() => _canShowCrateReminder && !IsSkipped;
    public void ShowCrateReminder(bool show) => _canShowCrateReminder = show;

    public void AddTutorialItem(CrateTutorialObject item)
    {
        if (!tutorialItems.Contains(item)) tutorialItems.Add(item);
    }

    /// <summary>A step whose last button is gone is over: nobody is left in the dark with nothing to tap.</summary>
    public void RemoveTutorialItem(CrateTutorialObject item)
    {
        if (tutorialItems.Remove(item) && item.IsAsked && !tutorialItems.Exists(other => other.IsAsked)) Reset(false);
    }

    /// <summary>Shows the step at which the player stands, if one of its buttons is there.</summary>
    public void CheckCrateTutorial(bool shouldReset)
    {
        ResetOverlay();
        if (!MayTeach) return;
        currentTutorialIndex = Profile.CrateFTUECount;
        foreach (var item in tutorialItems)
            if ((int)item.tutorialStep == currentTutorialIndex) Ask(item, shouldReset);
    }

    /// <summary>Points at a crate that its owner forgot.</summary>
    public void CheckForCrateReminder(Node? tutorialItem)
    {
        ResetOverlay();
        if (!MayTeach || GameManager.GetInstance().CanCrateFTUEPlay(false) || Profile.CrateReminderCount > kLastReminder) return;
        if (tutorialItem?.Get<CrateTutorialObject>() is { } item) Ask(item, isTutorial: false);
    }

    public void Reset(bool checkForNextStep)
    {
        ResetOverlay();
        if (checkForNextStep) CheckCrateTutorial(true);
    }

    public void ResetOverlay()
    {
        m_overlay.Active = _isTutorialPlaying = false;
        ResetElements();
    }

    public void ResetElements()
    {
        foreach (var item in tutorialItems) item.Dismiss();
    }

    /// <summary>What only explains something goes on wherever he clicks, and at any key.</summary>
    protected override void OnPointerClick(Pointer p) => tutorialItems.Find(item => item is { IsAsked: true, IsInFront: true, OnlyTells: true })?.GoOn();

    /// <summary>While all else is dark, the button that is lit is the main one.</summary>
    protected override void OnFrame()
    {
        if (!_isTutorialPlaying || !Keys.AnyWentDown || MainButton.IsAnswered) return;
        var lit = tutorialItems.Find(item => item is { IsAsked: true, IsInFront: true });
        if (lit is { OnlyTells: true } || lit is { Spends: false } && MainButton.IsCalled) lit.GoOn();
    }

    /// <summary>While another screen lies over the button, the step waits unseen. Of several crates only the first is pointed at.</summary>
    protected override void OnLateFrame()
    {
        if (!_isTutorialPlaying) return;
        CrateTutorialObject? shown = null;
        foreach (var item in tutorialItems)
        {
            if (!item.IsAsked) continue;
            bool isLit = shown is null && item.IsInFront;
            item.SetTutorialUI(isLit);
            if (isLit) shown = item;
        }
        if (shown is not null && !m_overlay.Active) Darken(shown);
        m_overlay.Active = shown is not null;
    }

    void Ask(CrateTutorialObject item, bool isTutorial)
    {
        item.ShowTutorial(isTutorial);
        _isTutorialPlaying = true;
    }

    /// <summary>The coach stands in the half of the screen where the button is not.</summary>
    void Darken(CrateTutorialObject item)
    {
        mHint.Text = Texts.Find($"CRATE_LESSON_{item.tutorialStep}") ?? "";
        mCoach.Active = mHint.Text.Length > 0;
        // where nothing is explained the reward itself is to be seen
        mDarkness.Alpha = mCoach.Active ? kDark : 0;
        var coach = mCoach.Rect!;
        coach.AnchorMin = coach.AnchorMax = coach.Pivot = new(0.5f, item.IsInLowerHalf ? 1 : 0);
        // up there the purse stays in sight
        coach.Position = new(item.IsInLowerHalf ? -Math.Min(kFreesPurse, (Screen.Size.X - coach.Size.X) / 2) : 0, 0);
        // a hero's card is so high that it would hide him
        if (coach.Box.Overlaps(item.Rect.Box)) coach.Position = -coach.Position;
        mFade.Alpha = 0;
        mFade.FadeTo(1, kFade);
    }
}
