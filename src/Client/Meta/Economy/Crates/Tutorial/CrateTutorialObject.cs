using Tarsel.Analytics;

namespace Client;

/// <summary>Marks the button that one step of the crate tutorial asks for.</summary>
public sealed class CrateTutorialObject : Component
{
    /// <summary>Just above the tutorial's darkness.</summary>
    const int kLifted = 121;
    const float kHandLength = 120, kAside = 0.3f, kSmall = 200;

    [Field] CustomButtonView? m_itemButton;
    [Field] public CrateTutorialSteps tutorialStep;
    [Field] bool checkForNextStep = true;

    /// <summary>So far above the lower edge the coach stands, where something there wants to be read.</summary>
    [Field] internal float coachStands;

    /// <summary>What is to be read stands below its middle.</summary>
    [Field] bool pointsFromAbove;

    [Template] string mHandTemplate = "TutorialHand";

    Node? m_Hand;
    Canvas? m_tutorialCanvas;
    PopUp? mScreen;
    bool _isDone, _isTutorial, mIsLit;

    /// <summary>The player is to tap it now.</summary>
    internal bool IsAsked { get; private set; }

    /// <summary>It only explains what it lies on, or what has just been bought: there is nothing to decide.</summary>
    internal bool OnlyTells => m_itemButton is not null && (m_itemButton.Node != Node || Thanks);

    internal bool Thanks => tutorialStep is CrateTutorialSteps.HeroMinorUpgradeSuccess_1 or CrateTutorialSteps.HeroMinorUpgradeSuccess_2
        or CrateTutorialSteps.HeroMinorUpgradeSuccess_3 or CrateTutorialSteps.HeroMajorUpgradeSuccess;

    /// <summary>He may as well do something else: all lies open, and his next press ends it.</summary>
    internal bool OnlyInvites => !_isTutorial || tutorialStep is CrateTutorialSteps.HeroUpgradeBack or CrateTutorialSteps.PlayAfterUpgrade;

    /// <summary>What is paid for is clicked on purpose. A crate that is ready costs nothing.</summary>
    internal bool Spends => m_itemButton is PurchaseButtonView || tutorialStep is CrateTutorialSteps.HeroMinorUpgradeButtonClick_1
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

    /// <param name="isTutorial">Else it is only a reminder, which moves no step on.</param>
    public void ShowTutorial(bool isTutorial)
    {
        _isTutorial = isTutorial;
        _isDone = false;
        SetAsked(true);
        mScreen = Node.GetAbove<PopUp>();
        m_itemButton?.AddExtraEvent(OnButtonClick);
        SetTutorialUI(IsInFront);
    }

    public void SetTutorialUI(bool value)
    {
        if (value == mIsLit) return;
        mIsLit = value;
        if (value && !m_Hand.IsAlive()) m_Hand = MakeHand();
        if (m_Hand.IsAlive()) m_Hand.Active = value;
        // a screen with a place of its own above the darkness must keep the button on it
        if (value && mScreen is not { overrideManagedSorting: true, overrideSortValue: >= kLifted })
        {
            m_tutorialCanvas = Node.Add<Canvas>();
            m_tutorialCanvas.Order = kLifted;
        }
        else if (m_tutorialCanvas.IsAlive())
        {
            m_tutorialCanvas.Destroy();
        }
    }

    /// <summary>It points beside the middle, where the price or the word is; at the lower edge of the screen from above.</summary>
    Node MakeHand()
    {
        var hand = Content.Get<Template>(mHandTemplate)!.Make(Node);
        if (Rect.Size.X > kSmall) hand.Rect!.Position += new Vector2(Math.Min(Rect.Size.X * kAside, kHandLength), 0);
        if (!pointsFromAbove && Rect.Box.Y + Rect.Box.Height / 2 >= kHandLength) return hand;
        hand.Rect!.Position *= new Vector2(1, -1);
        hand.Scale = new(1, -1);
        return hand;
    }

    /// <summary>The button's own action has run, and may have ended the step or its screen already.</summary>
    public void OnButtonClick()
    {
        if (_isDone) return;
        _isDone = true;
        var profile = GameManager.GetInstance().ProfileManager;
        if (!_isTutorial)
        {
            profile.CrateReminderCount++;
        }
        else if (profile.CrateFTUECount == (int)tutorialStep)
        {
            profile.CrateFTUECount++;
            GameAnalyticsEventTracker.Instance.LogFTUEFunnel(tutorialStep.ToString());
        }
        CrateTutorial.Instance?.Reset(_isTutorial && checkForNextStep);
    }

    internal Button? Button => m_itemButton?.Node.Get<Button>();

    internal void GoOn() => MainKey.Press(Button);

    internal void Dismiss()
    {
        SetAsked(false);
        SetTutorialUI(false);
    }

    /// <summary>A button that lies over something to explain it has nothing to do afterwards.</summary>
    void SetAsked(bool value)
    {
        IsAsked = value;
        if (m_itemButton.IsAlive() && m_itemButton.Node != Node) m_itemButton.Node.Active = value;
    }
}
