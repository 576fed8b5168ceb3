/*
 * Carries one rule's data to ModeTutorialPanel, whose first-match flow leaves out
 * TutorialBigIconUrl and TutorialSmallIcon.
 */
namespace Client;

/// <summary>A rule with its images.</summary>
public sealed class ModeTutorialCard
{
    public string TutorialDescKey = "";
    public Sprite? TutorialBigIcon;
    public string TutorialBigIconUrl = "";
    public Sprite? TutorialSmallIcon;
    public bool IsMainObjective;
}
