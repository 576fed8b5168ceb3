namespace Client;

/// <summary>The rules of the modes, as pages of cards.</summary>
public sealed class GameModeFTUEData
{
    public List<ModeTutorialDetail> ModeTutorialDetail = [];

    /// <summary>The short pages for the first time, or the full ones; none for a mode that is not described.</summary>
    public List<TutorialPage> PagesOf(string gameId, bool isFirstTime) =>
        ModeTutorialDetail.Find(mode => mode.GameId == gameId)?.TutorialPageDetails.FindAll(page => page.IsFTUEPage == isFirstTime) ?? [];
}
