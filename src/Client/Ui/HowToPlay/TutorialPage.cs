namespace Client;

/// <summary>A page with rules of a mode, often those for one role.</summary>
public sealed class TutorialPage
{
    public string RoleKey = "";
    public string PageHdrText = "";
    public bool IsFTUEPage;
    public List<ModeTutorialCard> PageDetails = [];
}
