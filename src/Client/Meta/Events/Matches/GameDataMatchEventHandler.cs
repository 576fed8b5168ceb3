/*
 * Subscribes to the game manager's events on construction and passes a player's start or end
 * statistics to the base class as a match report. Other events, and those raised while IsPlaying
 * is false, are ignored.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>Reports the matches of classic rooms to the backend.</summary>
public sealed class GameDataMatchEventHandler : ServerMatchEventHandler
{
    public GameDataMatchEventHandler(Func<IGameMatchHandler> getMatchHandler, GameManager gameManager, Action<GameEndResponse> gameEndCallback)
        : base(getMatchHandler, gameManager, gameEndCallback) => gameManager.RaiseEvent += ListenToEvents;

    void ListenToEvents(string name, CoreEvent? gameEvent)
    {
        if (!IsPlaying) return;
        var game = gameManager.GameData.Game;
        if (gameEvent is PlayerMatchStartStats start)
        {
            // Without a game, the start is still reported, with GameMode.NONE and empty ids.
            var mode = game is null ? GameMode.NONE : gameManager.GameData.Mode;
            HandleMatchStart(start.stats, (int)mode, game?.EventId ?? "", game?.MatchId ?? "");
        }
        if (gameEvent is PlayerMatchEndStats end)
            HandleMatchEnd(end.stats, didQuit: false, isAlive: true);
    }
}
