namespace Client;

/// <summary>The pages with the rules of a mode.</summary>
public sealed class ModeTutorialDetail
{
    public string GameId = "";
    public List<TutorialPage> TutorialPageDetails = [];
}
