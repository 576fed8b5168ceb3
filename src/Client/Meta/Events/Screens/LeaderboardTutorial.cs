/*
 * Shows one tutorial step at a time: PlayFtue picks the list and starts at its first step, and
 * each tap on the next button calls ShowNext until the list is used up.
 */
using Client;
using QZ_MiniTasks;

namespace QZ_UIScreens;

/// <summary>Explains the leaderboard step by step. Players with the golden pass see other steps than those without.</summary>
public sealed class LeaderboardTutorial : Component
{
    [Field] List<LeaderboardTutorialObject> m_freeTierLeaderboardFtue = [];
    [Field] List<LeaderboardTutorialObject> m_paidTierLeaderboardFtue = [];
    [Field] CustomButtonView m_nextBtn = null!;

    List<LeaderboardTutorialObject> mSteps = [];
    /// <summary>
    /// Index of the step that the next ShowNext call will show, so one ahead of the visible step.
    /// </summary>
    int index;

    protected override void OnCreated() => m_nextBtn.Init(text: "", AudioClipHandler.ClickDefault, ShowNext);

    public void PlayFtue(bool isFreeTier)
    {
        mSteps = isFreeTier ? m_freeTierLeaderboardFtue : m_paidTierLeaderboardFtue;
        index = 0;
        Node.Active = true;
        ShowNext();
    }

    public void ShowNext()
    {
        foreach (var step in mSteps) step.Node.Active = false;
        // With three steps, the fourth call finds index 3 and ends the tutorial; an empty list
        // ends it on the first call.
        if (index == mSteps.Count)
        {
            GameManager.GetInstance().ProfileManager.IsLeaderboardFtueShown = true;
            Node.Active = false;
            return;
        }
        mSteps[index].Node.Active = true;
        index++;
    }
}
