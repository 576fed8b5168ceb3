namespace Client;

/// <summary>The pages of one mode.</summary>
public sealed class ModeTutorialDetail
{
    public string GameId = "";
    public List<TutorialPage> TutorialPageDetails = [];
}
