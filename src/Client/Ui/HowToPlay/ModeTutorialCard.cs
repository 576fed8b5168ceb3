namespace Client;

/// <summary>One rule with its pictures.</summary>
public sealed class ModeTutorialCard
{
    public string TutorialDescKey = "";
    public Sprite? TutorialBigIcon;
    public string TutorialBigIconUrl = "";
    public Sprite? TutorialSmallIcon;
    public bool IsMainObjective;
}
