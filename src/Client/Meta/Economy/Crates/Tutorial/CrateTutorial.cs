namespace Client;

/// <summary>Guides new players through crates and upgrades, from button to button.</summary>
public sealed class CrateTutorial : MonoBehaviourSingletonPersistentOnAwake<CrateTutorial>
{
    /// <summary>Number of the last reminder of a forgotten crate, counted from 0.</summary>
    public const int kLastReminder = 4;

    const float kFadeTime = 0.2f, kDarkness = 0.65f, kCoachOffset = 260;

    /// <summary>Seconds after which an explanation or the praise for an upgrade continues by itself.</summary>
    const float kExplanationTime = 2.4f, kPraiseTime = 3.5f;

    /// <summary>
    /// For this many seconds after a step appears, a click on the overlay doesn't count as an attempt to leave: it was probably meant for the previous step.
    /// </summary>
    const float kIgnoredClickTime = 1.2f;

    /// <summary>
    /// How often the player has tried to leave the tutorial with Escape or a click beside the button. After the first time they can use the rest of
    /// the screen, after the second time the tutorial is off.
    /// </summary>
    static readonly PlayerOwned<int> sMissedClicks = new();

    [Field] Node m_overlay = null!;
    [Field] FadeGroup mFade = null!;
    [Field] Graphic mDarkness = null!;
    [Field] Node mCoach = null!;
    [Field] Label mHint = null!;

    readonly List<CrateTutorialObject> tutorialItems = [];
    int currentTutorialIndex;
    bool _isTutorialPlaying;
    bool _canShowCrateReminder = true;
    double mShownAt;

    /// <summary>True if the tutorial is switched off, for scripts that play the game.</summary>
    public static bool IsSkipped { get; set; }

    /// <summary>True if the tutorial is switched off, or the player has left it.</summary>
    public static bool IsOff => IsSkipped || sMissedClicks.Value > 1;

    /// <summary>True if the player may press other buttons than the highlighted one.</summary>
    public static bool AllowsOtherButtons => IsOff || sMissedClicks.Value > 0;

    /// <summary>The step that the player had reached when the home screen last chose the next one.</summary>
    public int lastSeasionTutorialIndex { get; set; }

    static ProfileManager Profile => GameManager.GetInstance().ProfileManager;
    static bool MayTeach => !IsOff && Profile.IsFirstTimeTutorialShowed;

    public bool IsTutorialPlaying() => _isTutorialPlaying;

    /// <summary>True while only the highlighted button can be pressed. False while another screen covers that button.</summary>
    public bool IsBlocking => m_overlay.Active && mDarkness.Touchable;

    public bool CanShowCrateReminder() => _canShowCrateReminder && !IsSkipped;

    /// <summary>Sets whether the player may be reminded of a forgotten crate.</summary>
    public void ShowCrateReminder(bool show) => _canShowCrateReminder = show;

    public void AddTutorialItem(CrateTutorialObject item)
    {
        if (!tutorialItems.Contains(item)) tutorialItems.Add(item);
    }

    /// <summary>
    /// Removes a button. If it was the last one of the current step, the step ends: the dark overlay would otherwise stay with nothing to press.
    /// </summary>
    public void RemoveTutorialItem(CrateTutorialObject item)
    {
        if (!tutorialItems.Remove(item)) return;
        bool wasLastButton = item.IsAsked && !tutorialItems.Exists(other => other.IsAsked);
        if (wasLastButton) Reset(checkForNextStep: false);
    }

    /// <summary>Shows the step that the player has reached, if one of its buttons is there.</summary>
    /// <param name="shouldReset">Whether pressing the button advances the tutorial. All callers pass true.</param>
    public void CheckCrateTutorial(bool shouldReset)
    {
        ResetOverlay();
        if (!MayTeach) return;
        currentTutorialIndex = Profile.CrateFTUECount;
        foreach (var item in tutorialItems)
            if ((int)item.tutorialStep == currentTutorialIndex) Ask(item, isTutorial: shouldReset);
    }

    /// <summary>Points at a crate that the player has forgotten.</summary>
    /// <remarks>Unused: reminders open the popup of the crate instead.</remarks>
    public void CheckForCrateReminder(Node? tutorialItem)
    {
        ResetOverlay();
        if (!MayTeach || GameManager.GetInstance().CanCrateFTUEPlay(checkCrate: false) || Profile.CrateReminderCount > kLastReminder) return;
        if (tutorialItem?.Get<CrateTutorialObject>() is { } item) Ask(item, isTutorial: false);
    }

    public void Reset(bool checkForNextStep)
    {
        ResetOverlay();
        if (checkForNextStep) CheckCrateTutorial(shouldReset: true);
    }

    public void ResetOverlay()
    {
        _isTutorialPlaying = false;
        m_overlay.Active = false;
        ResetElements();
    }

    public void ResetElements()
    {
        foreach (var item in tutorialItems) item.Dismiss();
    }

    /// <summary>The step's first button that no other screen covers; null if there is none.</summary>
    CrateTutorialObject? Highlighted => tutorialItems.Find(item => item is { IsAsked: true, IsInFront: true });

    /// <summary>Called on a click beside the highlighted button. Continues an explanation; at other steps, the player probably wants to leave.</summary>
    protected override void OnPointerClick(Pointer p)
    {
        if (Highlighted is { IsExplanation: true } explanation) explanation.Continue();
        else if (Clock.AppNow > mShownAt + kIgnoredClickTime) OnMissedClick();
    }

    /// <summary>The highlighted button if Enter and Space may press it; otherwise null, for example if pressing it may cost something.</summary>
    internal Button? PointedAt
    {
        get
        {
            if (!m_overlay.Active) return null;
            return Highlighted is { IsExplanation: false, CostsSomething: false } highlighted ? highlighted.Button : null;
        }
    }

    /// <summary>Continues an explanation at any key or after some time, and lets players leave the other steps.</summary>
    protected override void OnFrame()
    {
        if (!m_overlay.Active || Highlighted is not { } highlighted) return;
        bool hasUnhandledKey = Keys.AnyWentDown && !MainKey.IsPressHandled;
        if (highlighted.IsExplanation)
        {
            float readingTime = highlighted.PraisesUpgrade ? kPraiseTime : kExplanationTime;
            if (hasUnhandledKey || Clock.AppNow > mShownAt + readingTime) highlighted.Continue();
            return;
        }
        if (IsBlocking)
        {
            // Clicks beside the button arrive in OnPointerClick.
            if (hasUnhandledKey && Keys.WentDown("Escape"))
            {
                QZ_AndroidBackKeyManager.MarkPressHandled();
                OnMissedClick();
            }
            return;
        }
        bool isClickElsewhere = Pointer.Main.WentDown && !highlighted.Rect.Box.Contains(Pointer.Main.Position);
        if (!isClickElsewhere) return;
        // A suggestion that the player ignores is over, as if they had followed it.
        if (highlighted.IsSuggestion) highlighted.OnButtonClick();
        else OnMissedClick();
    }

    void OnMissedClick()
    {
        sMissedClicks.Value++;
        if (IsOff) ResetOverlay();
        else SetBlocking(isBlocking: false);
    }

    void SetBlocking(bool isBlocking)
    {
        mDarkness.Touchable = isBlocking;
        // The screen stays bright for steps without a text, such as the praise after an upgrade, so that the hero can be seen.
        mDarkness.Alpha = isBlocking && mCoach.Active ? kDarkness : 0;
    }

    /// <summary>Highlights the button of the step. While other screens cover all its buttons, the step is hidden.</summary>
    protected override void OnLateFrame()
    {
        if (!_isTutorialPlaying) return;
        var highlighted = Highlighted;
        foreach (var item in tutorialItems)
            if (item.IsAsked) item.SetTutorialUI(isHighlighted: item == highlighted);
        if (highlighted is not null && !m_overlay.Active) ShowStep(highlighted);
        m_overlay.Active = highlighted is not null;
    }

    void Ask(CrateTutorialObject item, bool isTutorial)
    {
        item.ShowTutorial(isTutorial);
        _isTutorialPlaying = true;
    }

    /// <summary>Shows a step, with its text in the half of the screen that doesn't contain the button.</summary>
    void ShowStep(CrateTutorialObject item)
    {
        mHint.Text = Texts.Find($"CRATE_LESSON_{item.tutorialStep}") ?? "";
        mCoach.Active = mHint.Text.Length > 0;
        mShownAt = Clock.AppNow;
        bool mustBePressed = !item.IsSuggestion && !AllowsOtherButtons;
        SetBlocking(item.IsExplanation || mustBePressed);
        var coach = mCoach.Rect!;
        bool isAtTop = item.IsInLowerHalf;
        coach.AnchorMin = coach.AnchorMax = coach.Pivot = new(0.5f, isAtTop ? 1 : 0);
        if (isAtTop)
        {
            // The coach moves aside to keep the currency display visible.
            float roomBeside = (Screen.Size.X - coach.Size.X) / 2;
            coach.Position = new(-Math.Min(kCoachOffset, roomBeside), 0);
        }
        else
        {
            float height = item.coachStands;
            coach.Position = new(0, height);
        }
        // A hero's card is so tall that it would cover the coach, who then moves to the other side.
        if (coach.Box.Overlaps(item.Rect.Box)) coach.Position = coach.Position with { X = -coach.Position.X };
        mFade.Alpha = 0;
        mFade.FadeTo(1, kFadeTime);
    }
}
