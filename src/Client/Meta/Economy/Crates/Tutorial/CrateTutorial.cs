namespace Client;

/// <summary>Leads a new player from button to button: all is dark but what he is to tap next.</summary>
public sealed class CrateTutorial : MonoBehaviourSingletonPersistentOnAwake<CrateTutorial>
{
    /// <summary>After so many reminders a player knows that crates must be started.</summary>
    public const int kLastReminder = 4;

    const float kFade = 0.2f, kDark = 0.65f, kFreesPurse = 260;

    /// <summary>An explanation goes on by itself after so long, and so do the thanks for something bought, when the hero has tried it.</summary>
    const float kReads = 2.4f, kTries = 3.5f;

    /// <summary>Who clicks that soon after a step has come was still busy with the one before.</summary>
    const float kSettles = 1.2f;

    /// <summary>
    /// How often the player has clicked beside what he was to press. From then on all lies open to him; the second time he hears no more
    /// of the lesson before he starts the game anew.
    /// </summary>
    static readonly PlayerOwned<int> sMisses = new();

    [Field] Node m_overlay = null!;
    [Field] FadeGroup mFade = null!;
    [Field] Graphic mDarkness = null!;
    [Field] Node mCoach = null!;
    [Field] Label mHint = null!;

    readonly List<CrateTutorialObject> tutorialItems = [];
    int currentTutorialIndex;
    bool _isTutorialPlaying;
    bool _canShowCrateReminder = true;
    double mLitAt;

    /// <summary>Scripts that play the game are not taught.</summary>
    public static bool IsSkipped { get; set; }

    /// <summary>There is no lesson for this player now.</summary>
    public static bool IsOff => IsSkipped || sMisses.Value > 1;

    /// <summary>He may do something else.</summary>
    public static bool IsLoose => IsOff || sMisses.Value > 0;

    /// <summary>The step at which the player stood before the home screen chose another.</summary>
    public int lastSeasionTutorialIndex { get; set; }

    static ProfileManager Profile => GameManager.GetInstance().ProfileManager;
    static bool MayTeach => !IsOff && Profile.IsFirstTimeTutorialShowed;

    public bool IsTutorialPlaying() => _isTutorialPlaying;

    /// <summary>Only what is lit can be tapped. A step that waits under another screen holds nobody up there.</summary>
    public bool IsShown => m_overlay.Active && mDarkness.Touchable;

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

    CrateTutorialObject? Lit => tutorialItems.Find(item => item is { IsAsked: true, IsInFront: true });

    /// <summary>What only explains something goes on wherever he clicks. Beside a button that he is to press he leaves the lesson.</summary>
    protected override void OnPointerClick(Pointer p)
    {
        if (Lit is { OnlyTells: true } told) told.GoOn();
        else if (Clock.AppNow > mLitAt + kSettles) Miss();
    }

    /// <summary>What the player is to tap, unless it costs something.</summary>
    internal Button? PointedAt => m_overlay.Active && Lit is { OnlyTells: false, Spends: false } lit ? lit.Button : null;

    /// <summary>An explanation goes on at any key, or by itself.</summary>
    protected override void OnFrame()
    {
        if (!m_overlay.Active || Lit is not { } lit) return;
        bool isKeyFree = Keys.AnyWentDown && !MainKey.IsAnswered;
        if (lit.OnlyTells)
        {
            if (isKeyFree || Clock.AppNow > mLitAt + (lit.Thanks ? kTries : kReads)) lit.GoOn();
        }
        else if (!IsShown && Pointer.Main.WentDown && !lit.Rect.Box.Contains(Pointer.Main.Position))
        {
            if (lit.OnlyInvites) lit.OnButtonClick();
            else Miss();
        }
        else if (IsShown && isKeyFree && Keys.WentDown("Escape"))
        {
            QZ_AndroidBackKeyManager.TakePress();
            Miss();
        }
    }

    void Miss()
    {
        sMisses.Value++;
        if (IsOff) ResetOverlay();
        else SetDarkness(false);
    }

    void SetDarkness(bool bars)
    {
        mDarkness.Touchable = bars;
        // where nothing is explained the reward itself is to be seen
        mDarkness.Alpha = bars && mCoach.Active ? kDark : 0;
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
        mLitAt = Clock.AppNow;
        SetDarkness(item.OnlyTells || !item.OnlyInvites && !IsLoose);
        var coach = mCoach.Rect!;
        coach.AnchorMin = coach.AnchorMax = coach.Pivot = new(0.5f, item.IsInLowerHalf ? 1 : 0);
        // up there the purse stays in sight
        coach.Position = item.IsInLowerHalf ? new(-Math.Min(kFreesPurse, (Screen.Size.X - coach.Size.X) / 2), 0) : new(0, item.coachStands);
        // a hero's card is so high that it would hide him
        if (coach.Box.Overlaps(item.Rect.Box)) coach.Position = coach.Position with { X = -coach.Position.X };
        mFade.Alpha = 0;
        mFade.FadeTo(1, kFade);
    }
}
