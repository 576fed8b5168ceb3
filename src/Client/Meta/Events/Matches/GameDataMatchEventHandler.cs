namespace Client;

/// <summary>Hears of the matches of classic rooms.</summary>
public sealed class GameDataMatchEventHandler : ServerMatchEventHandler
{
    public GameDataMatchEventHandler(Func<IGameMatchHandler> getMatchHandler, GameManager gameManager, Action<GameEndResponse> gameEndCallback)
        : base(getMatchHandler, gameManager, gameEndCallback) => gameManager.RaiseEvent += ListenToEvents;

    void ListenToEvents(string name, CoreEvent? told)
    {
        if (!IsPlaying) return;
        var game = gameManager.GameData.Game;
        if (told is PlayerMatchStartStats start)
            HandleMatchStart(start.stats, game is null ? 0 : (int)gameManager.GameData.Mode, game?.EventId ?? "", game?.MatchId ?? "");
        if (told is PlayerMatchEndStats end)
            HandleMatchEnd(end.stats, false, true);
    }
}
