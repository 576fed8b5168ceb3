using Tarsel.Analytics;

namespace Client;

/// <summary>Points a hand at a button during one step of the season pass tutorial. Tapping the button completes the step.</summary>
public sealed class BattlePassTutorialObject : Component
{
    const float kCheckInterval = 0.3f;

    /// <summary>Seconds until the hand disappears. It comes back when the player returns to the screen.</summary>
    const float kHandTime = 12;

    /// <summary>The button that completes the step; null if the step is completed by a call of <see cref="SkipStep"/>.</summary>
    [Field] Button? m_itemBtn;
    [Field] BattlePassTutroialSteps tutorialStep;
    [Template] string mHandTemplate = "TutorialHand";

    static BattlePassTutorialObject? sPointing;

    Node? m_Hand;
    PopUp? mScreen;
    double mDueSince;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>The button at which a hand is pointing, if any.</summary>
    internal static Button? PointedAt => sPointing.IsAlive() && sPointing.m_Hand is { IsActive: true } ? sPointing.m_itemBtn : null;

    /// <summary>True if the tutorial is at this step, and the screen of the button is in front.</summary>
    public bool IsDue => IsStepDue(tutorialStep) && (mScreen is null || mScreen == UIManager.Instance.GetTopScreen());

    protected override void OnFirstFrame()
    {
        mScreen = Node.GetAbove<PopUp>();
        mDueSince = Clock.AppNow;
        if (m_itemBtn != null) m_itemBtn.Tapped += SkipStep;
        Schedule(CheckBattlePassTutorial, kCheckInterval, kCheckInterval);
    }

    public static bool IsStepDue(BattlePassTutroialSteps step) =>
        Game.ProfileManager.BattlePassFTUECount == (int)step && Game.CanBattlePassFTUEPlay();

    /// <summary>Skips a step that can't be done now.</summary>
    public static void Skip(BattlePassTutroialSteps step)
    {
        if (Game.ProfileManager.BattlePassFTUECount == (int)step) Game.ProfileManager.BattlePassFTUECount++;
    }

    void CheckBattlePassTutorial()
    {
        if (!IsDue) mDueSince = Clock.AppNow;
        SetTutorialUI(showHand: IsDue && Clock.AppNow < mDueSince + kHandTime);
    }

    void SetTutorialUI(bool showHand)
    {
        if (showHand && !m_Hand.IsAlive()) m_Hand = Content.Get<Template>(mHandTemplate)!.Make(Node);
        if (m_Hand.IsAlive()) m_Hand.Active = showHand;
        if (showHand) sPointing = this;
    }

    /// <summary>Completes the step, if the tutorial has reached it.</summary>
    public void SkipStep()
    {
        if (!IsStepDue(tutorialStep)) return;
        SetTutorialUI(showHand: false);
        Game.ProfileManager.BattlePassFTUECount++;
        GameAnalyticsEventTracker.Instance.LogFTUEFunnel(tutorialStep.ToString());
    }
}
