/*
 * Reports the start of a match, the start and end of each round and the end of the match to the
 * analytics handlers. Every method reads the current room and player from the game data when it is
 * called, so nothing is kept between calls. Both round events carry a player count and the
 * parameters that GetRoundSpecificParameters builds for the game being played.
 */
using Client;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using QZ.Core;

namespace Tarsel.Analytics;

/// <summary>Sends the analytics of a match in the playground and of each round.</summary>
public static class PlaygroundEvents
{
    static GameManager Game => GameManager.GetInstance();
    static Protocol.Rooms.Game? Room => Game.GameData.Game;
    static Player? Me => Game.GameData.GetMyPlayer();

    /// <summary>Logs the start of a round. For the first round, also logs the start of the match.</summary>
    public static void SendMatchStartedEvents()
    {
        // Without a room nothing is logged, not even the start of the match.
        if (Room is not { } room) return;
        if (room.CurrentSquidGameRound == 1)
        {
            AnalyticsParameterTracking.IncrementTotalEventsStarted();
            GameDataAnalyticsHandler.Instance.SendMatchStartedEvents();
        }
        QZGameAnalyticsDataHandler.LogMatchRoundStarted(PlayersIn(room), GetRoundSpecificParameters(room));
    }

    public static void SendMatchRoundSummaryEvent()
    {
        if (Room is { } room) QZGameAnalyticsDataHandler.LogMatchRoundEnded(PlayersIn(room), GetRoundSpecificParameters(room));
    }

    public static void SendMatchEndAnalyticsEvents()
    {
        AnalyticsParameterTracking.IncrementTotalEventsEnded();
        // A missing player, room or list of winners counts as not having won; the event is still
        // sent.
        GameDataAnalyticsHandler.Instance.SendMatchEndAnalyticsEvents(didWin: Me is { } me && Room?.Winners?.Contains(me.Id) == true);
    }

    /// <summary>
    /// Dead players and spectators are left out, so the number can fall from the start of a round
    /// to its end.
    /// </summary>
    static int PlayersIn(Protocol.Rooms.Game room) => room.Players.Count(player => player is { IsAlive: true, IsSpectator: false });

    static Dictionary<string, object?> GetRoundSpecificParameters(Protocol.Rooms.Game room)
    {
        Dictionary<string, object?> parameters = [];
        if (room.IsGameEvent)
        {
            parameters["ostraEventId"] = room.EventId;
            // Each game has one task, whose id stands for the game.
            parameters["ostraGameType"] = Util.GetSRTaskID();
            parameters["ostraEventBucketId"] = room.BucketId;
        }
        // The key is absent, not empty, in other games or when the player has no battle royale
        // data.
        if (room.CurrentSquidGame == SquidGameType.HONEYCOMB && Me?.BattleRoyaleData is { } mine) parameters["shapeName"] = $"{mine.HoneycombShapeSelected}";
        if (room.CurrentSquidGame == SquidGameType.TUG_OF_WAR) parameters.AddText("teamName", Me?.Team);
        return parameters;
    }
}
