using Tarsel.Analytics;

namespace Client;

/// <summary>A hand points at this button while the player stands at its step of the pass's lesson; his tap leads on.</summary>
public sealed class BattlePassTutorialObject : Component
{
    const float kLooksEvery = 0.3f;

    [Field] Button m_itemBtn = null!;
    [Field] BattlePassTutroialSteps tutorialStep;
    [Template] string mHandTemplate = "TutorialHand";

    Node? m_Hand;
    PopUp? mScreen;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>Nobody is taught two things at once.</summary>
    static bool MayTeach => !CrateTutorial.IsSkipped && Game.UnlockBattelPass() && !Game.CanCrateFTUEPlay(true)
        && CrateTutorial.Instance?.IsTutorialPlaying() != true;

    bool IsAsked => Game.ProfileManager.BattlePassFTUECount == (int)tutorialStep;

    protected override void OnFirstFrame()
    {
        mScreen = Node.GetAbove<PopUp>();
        m_itemBtn.Tapped += OnButtonClick;
        Schedule(CheckBattlePassTutorial, kLooksEvery, kLooksEvery);
    }

    /// <summary>What can't be done now is no step.</summary>
    public static void Skip(BattlePassTutroialSteps step)
    {
        if (Game.ProfileManager.BattlePassFTUECount == (int)step) Game.ProfileManager.BattlePassFTUECount++;
    }

    void CheckBattlePassTutorial() => SetTutorialUI(IsAsked && MayTeach && (mScreen is null || mScreen == UIManager.Instance.GetTopScreen()));

    void SetTutorialUI(bool value)
    {
        if (value && !m_Hand.IsAlive()) m_Hand = Content.Get<Template>(mHandTemplate)!.Make(Node);
        if (m_Hand.IsAlive()) m_Hand.Active = value;
    }

    void OnButtonClick()
    {
        if (!IsAsked || !MayTeach) return;
        SetTutorialUI(false);
        Game.ProfileManager.BattlePassFTUECount++;
        GameAnalyticsEventTracker.Instance.LogFTUEFunnel(tutorialStep.ToString());
    }
}
