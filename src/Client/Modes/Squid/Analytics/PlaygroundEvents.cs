using Client;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using QZ.Core;

namespace Tarsel.Analytics;

/// <summary>What the events tell of a row of games: the match as a whole, and each of its rounds.</summary>
public static class PlaygroundEvents
{
    static GameManager Game => GameManager.GetInstance();
    static Protocol.Rooms.Game? Room => Game.GameData.Game;
    static Player? Me => Game.GameData.GetMyPlayer();

    /// <summary>Whoever comes back in a later round has told of his match already.</summary>
    public static void SendMatchStartedEvents()
    {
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
        GameDataAnalyticsHandler.Instance.SendMatchEndAnalyticsEvents(Me is { } me && Room?.Winners?.Contains(me.Id) == true);
    }

    static int PlayersIn(Protocol.Rooms.Game room) => room.Players.Count(player => player is { IsAlive: true, IsSpectator: false });

    static Dictionary<string, object?> GetRoundSpecificParameters(Protocol.Rooms.Game room)
    {
        Dictionary<string, object?> told = [];
        if (room.IsGameEvent)
            (told["ostraEventId"], told["ostraGameType"], told["ostraEventBucketId"]) = (room.EventId, Util.GetSRTaskID(), room.BucketId);
        if (room.CurrentSquidGame == SquidGameType.HONEYCOMB && Me?.BattleRoyaleData is { } mine) told["shapeName"] = $"{mine.HoneycombShapeSelected}";
        return room.CurrentSquidGame == SquidGameType.TUG_OF_WAR ? told.WithText("teamName", Me?.Team) : told;
    }
}
