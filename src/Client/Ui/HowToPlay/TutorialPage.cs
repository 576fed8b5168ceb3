namespace Client;

/// <summary>A page with the rules for one role.</summary>
public sealed class TutorialPage
{
    public string RoleKey = "";
    public string PageHdrText = "";
    public bool IsFTUEPage;
    public List<ModeTutorialCard> PageDetails = [];
}
