/*
 * Sends the analytics of a match that is played as a series of rounds. Round 1 also opens the
 * match through ClassicMatchEvents. Round starts and round summaries go to the event tracker with
 * a shared set of parameters, built from the live room and from the stored match mode and state.
 * The end of the match is counted and passed on with whether the player won.
 */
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
            ClassicMatchEvents.Start();
            BaseGameAnalyticsHandler.LogGameStartedTransaction(room.EventId);
        }
        GameAnalyticsEventTracker.Instance.LogMatchRoundStarted(GetRoundSpecificParameters(room));
    }

    public static void SendMatchRoundSummaryEvent()
    {
        if (Room is not { } room) return;
        var death = QZGameAnalyticsDataHandler.Instance.PlayerDeathReason;
        // The shared parameters take matchResult from the stored match state, so that must be up
        // to date before this call.
        GameAnalyticsEventTracker.Instance.LogMatchRoundEnded(
            GetRoundSpecificParameters(room).WithText("deathReason", QZGameAnalyticsDataHandler.GetDeathReason(death)));
    }

    public static void SendMatchEndAnalyticsEvents()
    {
        AnalyticsParameterTracking.IncrementTotalEventsEnded();
        // A missing player, room or winner list counts as a loss, because null == true is false.
        ClassicMatchEvents.End(Me is { } me && Room?.Winners?.Contains(me.Id) == true);
    }

    /// <summary>
    /// The player count leaves out the dead and the spectators: 10 players, of whom 3 are dead and
    /// 1 other is a spectator, give 6.
    /// </summary>
    static Dictionary<string, object?> GetRoundSpecificParameters(Protocol.Rooms.Game room)
    {
        var told = new Dictionary<string, object?>
        {
            ["allPlayers"] = room.Players.Count(player => player is { IsAlive: true, IsSpectator: false }),
            ["matchID"] = room.MatchId,
            ["matchType"] = QZGameAnalyticsDataHandler.GetCurrentMatchMode(),
            ["matchResult"] = QZGameAnalyticsDataHandler.getCurrentMatchState(),
        }.WithText("matchSessionId", room.SessionId);
        if (room.IsGameEvent)
            (told["ostraEventId"], told["ostraGameType"], told["ostraEventBucketId"]) = (room.EventId, Util.GetSRTaskID(), room.BucketId);
        // A room has one current game, so a round gets shapeName or teamName or neither, but not
        // both.
        if (room.CurrentSquidGame == SquidGameType.HONEYCOMB && Me?.BattleRoyaleData is { } mine) told["shapeName"] = $"{mine.HoneycombShapeSelected}";
        return room.CurrentSquidGame == SquidGameType.TUG_OF_WAR ? told.WithText("teamName", Me?.Team) : told;
    }
}
