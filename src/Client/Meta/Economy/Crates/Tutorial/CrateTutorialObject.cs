using Tarsel.Analytics;

namespace Client;

/// <summary>Marks the button that a step of the crate tutorial asks the player to press.</summary>
public sealed class CrateTutorialObject : Component
{
    /// <summary>Sorting order just above the dark overlay of the tutorial.</summary>
    const int kHighlightOrder = 121;
    const float kHandLength = 120, kHandOffsetShare = 0.3f, kMaxHandOffset = 120, kSmallWidth = 200;

    [Field] CustomButtonView? m_itemButton;
    [Field] public CrateTutorialSteps tutorialStep;
    [Field] bool checkForNextStep = true;

    /// <summary>
    /// Height above the lower edge of the screen at which the coach, the figure that explains the step, stands. The space below stays readable.
    /// </summary>
    [Field] internal float coachStands;

    /// <summary>True if the hand points from above, because there is something to read below the button's middle.</summary>
    [Field] bool pointsFromAbove;

    [Template] string mHandTemplate = "TutorialHand";

    Node? m_Hand;
    Canvas? m_tutorialCanvas;
    PopUp? mScreen;
    bool _isDone, _isTutorial, mIsHighlighted;

    /// <summary>True while the player is asked to press the button.</summary>
    internal bool IsAsked { get; private set; }

    /// <summary>True if there is nothing to decide: the step only explains something, or praises an upgrade.</summary>
    internal bool IsExplanation => HasCoverButton || (m_itemButton is not null && PraisesUpgrade);

    /// <summary>True if the button only covers something that the step explains. All other buttons are on this node itself.</summary>
    bool HasCoverButton => m_itemButton is not null && m_itemButton.Node != Node;

    internal bool PraisesUpgrade => tutorialStep is CrateTutorialSteps.HeroMinorUpgradeSuccess_1 or CrateTutorialSteps.HeroMinorUpgradeSuccess_2
        or CrateTutorialSteps.HeroMinorUpgradeSuccess_3 or CrateTutorialSteps.HeroMajorUpgradeSuccess;

    /// <summary>True if the step is only a suggestion: other buttons can be used, and the next click ends it.</summary>
    internal bool IsSuggestion => !_isTutorial || tutorialStep is CrateTutorialSteps.HeroUpgradeBack or CrateTutorialSteps.PlayAfterUpgrade;

    /// <summary>True if pressing the button may cost something.</summary>
    internal bool CostsSomething => m_itemButton is PurchaseButtonView || tutorialStep is CrateTutorialSteps.HeroMinorUpgradeButtonClick_1
        or CrateTutorialSteps.HeroMinorUpgradeButtonClick_2 or CrateTutorialSteps.HeroMinorUpgradeButtonClick_3
        or CrateTutorialSteps.HeroMajorUpgradeButtonClick;

    internal bool IsInFront => mScreen is null || mScreen == UIManager.Instance.GetTopScreen();
    internal bool IsInLowerHalf => Rect.Box.Y + Rect.Box.Height / 2 < Screen.Size.Y / 2;

    protected override void OnEnabled()
    {
        Dismiss();
        CrateTutorial.Instance?.AddTutorialItem(this);
    }

    protected override void OnDisabled()
    {
        CrateTutorial.Instance?.RemoveTutorialItem(this);
        Dismiss();
    }

    /// <param name="isTutorial">True for a step of the tutorial; false for a reminder, which doesn't advance the tutorial.</param>
    public void ShowTutorial(bool isTutorial)
    {
        _isTutorial = isTutorial;
        _isDone = false;
        SetAsked(true);
        mScreen = Node.GetAbove<PopUp>();
        m_itemButton?.AddExtraEvent(OnButtonClick);
        SetTutorialUI(IsInFront);
    }

    public void SetTutorialUI(bool isHighlighted)
    {
        if (isHighlighted == mIsHighlighted) return;
        mIsHighlighted = isHighlighted;
        if (!isHighlighted)
        {
            if (m_Hand.IsAlive()) m_Hand.Active = false;
            if (m_tutorialCanvas.IsAlive()) m_tutorialCanvas.Destroy();
            return;
        }
        if (!m_Hand.IsAlive()) m_Hand = CreateHand();
        m_Hand.Active = true;
        bool isScreenAboveOverlay = mScreen is { overrideManagedSorting: true, overrideSortValue: >= kHighlightOrder };
        if (isScreenAboveOverlay) return;
        m_tutorialCanvas = Node.Add<Canvas>();
        m_tutorialCanvas.Order = kHighlightOrder;
    }

    /// <summary>
    /// Creates the hand that points at the button. On a wide button it is beside the middle, so that the text stays readable. It points from above if there
    /// is no room below, or if it would cover a text there.
    /// </summary>
    Node CreateHand()
    {
        var hand = Content.Get<Template>(mHandTemplate)!.Make(Node);
        if (Rect.Size.X > kSmallWidth) hand.Rect!.Position += new Vector2(Math.Min(Rect.Size.X * kHandOffsetShare, kMaxHandOffset), 0);
        bool hasRoomBelow = Rect.Box.Y + Rect.Box.Height / 2 >= kHandLength;
        if (hasRoomBelow && !pointsFromAbove) return hand;
        hand.Rect!.Position *= new Vector2(1, -1);
        hand.Scale = new(1, -1);
        return hand;
    }

    /// <summary>
    /// Ends the step, and advances the tutorial unless this is only a reminder. Called after the button's own action, and when the player ignores a
    /// suggestion.
    /// </summary>
    public void OnButtonClick()
    {
        if (_isDone) return;
        _isDone = true;
        var profile = GameManager.GetInstance().ProfileManager;
        if (!_isTutorial)
        {
            profile.CrateReminderCount++;
        }
        // The button's own action may already have advanced the tutorial.
        else if (profile.CrateFTUECount == (int)tutorialStep)
        {
            profile.CrateFTUECount++;
            GameAnalyticsEventTracker.Instance.LogFTUEFunnel(tutorialStep.ToString());
        }
        CrateTutorial.Instance?.Reset(checkForNextStep: _isTutorial && checkForNextStep);
    }

    internal Button? Button => m_itemButton?.Node.Get<Button>();

    internal void Continue() => MainKey.Press(Button);

    internal void Dismiss()
    {
        SetAsked(false);
        SetTutorialUI(isHighlighted: false);
    }

    /// <summary>Starts or stops asking the player to press the button. A button that only covers something is hidden the rest of the time.</summary>
    void SetAsked(bool value)
    {
        IsAsked = value;
        if (m_itemButton.IsAlive() && HasCoverButton) m_itemButton.Node.Active = value;
    }
}
