namespace Client;

/// <summary>What one role has to know.</summary>
public sealed class TutorialPage
{
    public string RoleKey = "";
    public string PageHdrText = "";
    public bool IsFTUEPage;
    public List<ModeTutorialCard> PageDetails = [];
}
