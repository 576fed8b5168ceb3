namespace Client;

/// <summary>The rules of the modes, as pages of cards.</summary>
public sealed class GameModeFTUEData
{
    public List<ModeTutorialDetail> ModeTutorialDetail = [];

    /// <summary>The pages about a mode: short ones for the first match, or the full ones. Empty for a mode that has none.</summary>
    public List<TutorialPage> PagesOf(string gameId, bool isFirstTime) =>
        ModeTutorialDetail.Find(mode => mode.GameId == gameId)?.TutorialPageDetails.FindAll(page => page.IsFTUEPage == isFirstTime) ?? [];
}
