using Tarsel.Analytics;

namespace Client;

/// <summary>A hand points at this button while the player stands at its step of the pass's lesson; his tap leads on.</summary>
public sealed class BattlePassTutorialObject : Component
{
    const float kLooksEvery = 0.3f;

    /// <summary>Who does something else meanwhile has seen it. It comes again when he comes back to this screen.</summary>
    const float kBeckons = 12;

    /// <summary>None where somebody else says that the step is done.</summary>
    [Field] Button? m_itemBtn;
    [Field] BattlePassTutroialSteps tutorialStep;
    [Template] string mHandTemplate = "TutorialHand";

    static BattlePassTutorialObject? sPointing;

    Node? m_Hand;
    PopUp? mScreen;
    double mSince;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>What a hand tells the player to tap.</summary>
    internal static Button? PointedAt => sPointing.IsAlive() && sPointing.m_Hand is { IsActive: true } ? sPointing.m_itemBtn : null;

    /// <summary>The player stands at this step, and looks at it.</summary>
    public bool IsDue => IsStepDue(tutorialStep) && (mScreen is null || mScreen == UIManager.Instance.GetTopScreen());

    protected override void OnFirstFrame()
    {
        mScreen = Node.GetAbove<PopUp>();
        mSince = Clock.AppNow;
        if (m_itemBtn != null) m_itemBtn.Tapped += SkipStep;
        Schedule(CheckBattlePassTutorial, kLooksEvery, kLooksEvery);
    }

    public static bool IsStepDue(BattlePassTutroialSteps step) =>
        Game.ProfileManager.BattlePassFTUECount == (int)step && Game.CanBattlePassFTUEPlay();

    /// <summary>What can't be done now is no step.</summary>
    public static void Skip(BattlePassTutroialSteps step)
    {
        if (Game.ProfileManager.BattlePassFTUECount == (int)step) Game.ProfileManager.BattlePassFTUECount++;
    }

    void CheckBattlePassTutorial()
    {
        if (!IsDue) mSince = Clock.AppNow;
        SetTutorialUI(IsDue && Clock.AppNow < mSince + kBeckons);
    }

    void SetTutorialUI(bool value)
    {
        if (value && !m_Hand.IsAlive()) m_Hand = Content.Get<Template>(mHandTemplate)!.Make(Node);
        if (m_Hand.IsAlive()) m_Hand.Active = value;
        if (value) sPointing = this;
    }

    /// <summary>Only the step at which he stands leads on.</summary>
    public void SkipStep()
    {
        if (!IsStepDue(tutorialStep)) return;
        SetTutorialUI(false);
        Game.ProfileManager.BattlePassFTUECount++;
        GameAnalyticsEventTracker.Instance.LogFTUEFunnel(tutorialStep.ToString());
    }
}
