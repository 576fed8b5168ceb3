using Client;

namespace QZ_UIScreens;

/// <summary>A step of the leaderboard's tutorial, with its most important words in colour.</summary>
public sealed class LeaderboardTutorialObject : Component
{
    const string colorStart = "<color=#0080DE>", colorEnd = "</color>";

    [Term] string m_tutorialString = "";
    [Field] Label m_text = null!;

    protected override void OnFirstFrame() => m_text.Text = ScriptLocalization.Format(m_tutorialString, colorStart, colorEnd);
}
