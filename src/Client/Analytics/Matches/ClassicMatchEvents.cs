/*
 * Builds the parameter dictionaries for the start, rounds and end of a classic match and hands
 * them to the tracker. Match start and end are also passed on to QZ_GameEventHandler's
 * subscribers. Round events and the match summary read the room and the player from GameManager
 * when they are called, so they need the room to be present still. The summary also draws on the
 * counters kept in QZGameAnalyticsDataHandler, which must therefore be up to date, as must the
 * match state and death reason, before GetMatchDetails runs.
 */
using Client;
using Protocol.Rooms;
using QZ.Core;
using MatchData = Tarsel.Analytics.QZGameAnalyticsDataHandler;

namespace Tarsel.Analytics;

/// <summary>Collects and logs the analytics of matches in classic rooms.</summary>
public static class ClassicMatchEvents
{
    /// <summary>Type that match summaries report for every game event, whatever was played. It is the task id of Red Light, Green Light.</summary>
    const string kClassicEvent = "sr.rg";

    /// <summary>
    /// These properties look everything up again on each access and keep nothing, so Room and Me
    /// can turn null once the room is gone. Callers copy them into a local before use.
    /// </summary>
    static GameManager Game => GameManager.GetInstance();
    static Protocol.Rooms.Game? Room => Game.GameData.Game;
    static Player? Me => Game.GameData.GetMyPlayer();
    static GameAnalyticsEventTracker Tracker => GameAnalyticsEventTracker.Instance;

    /// <summary>
    /// The receiver has a name because GetMatchDetails reads the counters of the instance it is
    /// called on. The static methods go through MatchData.Instance instead.
    /// </summary>
    extension(MatchData counts)
    {
        public static void LogMatchStarted(Dictionary<string, object?> eventParams)
        {
            // GetMatchDetails reports this counter, so it starts from zero here to keep tasks of
            // the previous match out of the summary.
            MatchData.Instance.PetTaskCompleted = 0;
            Tracker.LogMatchStarted(eventParams);
            QZ_GameEventHandler.Instance().OnMatchStarted?.Invoke(eventParams!);
        }

        public static void LogMatchEnded(MatchStatus matchStatus, Dictionary<string, object?> eventParams)
        {
            Tracker.LogMatchEnded(matchStatus, eventParams);
            // Subscribers run after the tracker and get the same dictionary object, not a copy.
            QZ_GameEventHandler.Instance().OnMatchEnded?.Invoke(matchStatus, eventParams!);
        }

        /// <summary>Logs the start of a round. From the second round on (on the island, from the third), the event also contains the result so far.</summary>
        /// <param name="gameSpecificParameters">Parameters that only this kind of round has.</param>
        public static void LogMatchRoundStarted(int playerCount, Dictionary<string, object?> gameSpecificParameters)
        {
            if (Room is not { } room) return;
            // While the round counter is 1 the event has no matchResult; at 2 it does.
            Tracker.LogMatchRoundStarted(GetRoundParameters(room, playerCount, hasResult: room.CurrentSquidGameRound > 1, gameSpecificParameters));
        }

        public static void LogMatchRoundEnded(int playerCount, Dictionary<string, object?> gameSpecificParameters)
        {
            if (Room is not { } room) return;
            // The end of a round always has a result. The death reason comes from the shared
            // handler, so it has to be set before this call.
            Tracker.LogMatchRoundEnded(GetRoundParameters(room, playerCount, hasResult: true, gameSpecificParameters)
                .AddText("deathReason", MatchData.GetDeathReason(MatchData.Instance.PlayerDeathReason)));
        }

        /// <summary>Returns the data of the match summary. Also stores the role in which the player ended the match.</summary>
        public Dictionary<string, object?> GetMatchDetails(QZPlayerMatchLeaveReason matchLeaveReason)
        {
            // Without a room or player the result is a new, empty dictionary that callers can
            // still add to. The stored end role then stays as it was.
            if (Room is not { } room || Me is not { } me) return [];
            var death = counts.PlayerDeathReason;
            // The match summary contains this role as well, but gets it from the local storage when the event is logged.
            MatchData.SetMatchEndPlayerRole(GetEndRole(me, death));
            // The matchResult entry is the state at this moment, which is why
            // SendMatchSummaryEvent sets eAbandoned before it asks for the data. DefaultIfEmpty is
            // needed because Average throws on an empty list of numbers; with no pings the result
            // is 0. The cast drops the fraction: pings of 40 and 45 average 42.5 and are reported
            // as 42.
            var data = GetCommonParameters(room).AddAll(new()
            {
                ["matchResult"] = MatchData.getCurrentMatchState(),
                ["disconnectedReason"] = MatchData.GetMatchLeaveReson(matchLeaveReason),
                ["petTaskCompleted"] = counts.PetTaskCompleted,
                ["uiName"] = MatchData.GetGameScreenForTracking(Game.gameState),
                ["bodyReported"] = counts.BodyReportsByPlayer,
                ["minigameCompeleted"] = counts.MiniGamesCompletedCount,
                ["minigameAbandoned"] = counts.MiniGamesAbandonedCount,
                ["minigameFailed"] = counts.MiniGamesFailedCount,
                ["taskPercentageCompleted"] = me.IsDevil ? 0 : counts.TaskCompletedPercent,
                ["emergencyMeeting"] = counts.EmergencyMeetingCalled,
                ["facilityView1"] = counts.TotalTimesCameraUsed,
                ["facilityView2"] = counts.TotalTimesAdminUsed,
                ["remainingPlayers"] = room.Players.Count(player => player.IsAlive),
                [MatchAnalyticsData.kPingKey] = (int)counts.PingRateChangeList.DefaultIfEmpty().Average(),
            });
            data.AddText("deathReason", MatchData.GetDeathReason(death));
            // The two sets have different keys, so a summary contains sabotages either initiated
            // or fixed, never both.
            data.AddAll(me.IsDevil ? GetImposterParameters(counts) : GetCrewParameters(counts));
            // Counts figures, not captures: each figure adds at most one.
            if (counts.isMyPlayerACop) data["uniqueRobberCount"] = Game.GameObjectData.ClassicFigures.Values.Count(figure => figure.WasCapturedOnce);
            if (room.IsGameEvent) data["ostraGameType"] = kClassicEvent;
            // Only matches with seekers go past this line. Parameters meant for every match must
            // be added above it.
            if (MatchTraits.Current.Hunters != HunterKind.Seekers) return data;
            var hides = counts.GetHideStateDetails();
            if (me.IsDevil) data["hiddenImposterKills"] = hides.numImposterKills;
            return data.AddText("hideCount", hides.hideCount).AddText("hideSpotName", hides.hideSpotName);
        }
    }

    static PlayerMatchEndRole GetEndRole(Player me, QZPlayerDeathReason death)
    {
        // The death reason is checked before the spectator flag. A spectator with eNone therefore
        // counts as eAlivePlayer, and a living player kicked with eKicked as eGhostPlayer.
        if (death == QZPlayerDeathReason.eNone) return PlayerMatchEndRole.eAlivePlayer;
        return me.IsSpectator ? PlayerMatchEndRole.eSpectator : PlayerMatchEndRole.eGhostPlayer;
    }

    static Dictionary<string, object?> GetImposterParameters(MatchData counts) => new()
    {
        ["imposterKills"] = counts.KillsMadeWhenBeingImposter,
        ["sabotage1Initiated"] = counts.TotalSabotage_1_Initiated,
        ["sabotage2Initiated"] = counts.TotalSabotage_2_Initiated,
        ["sabotage3Initiated"] = counts.TotalSabotage_3_Initiated,
        ["totalSabotagesInitiated"] = counts.TotalSabotagesInitiatedByThePlayer,
    };

    static Dictionary<string, object?> GetCrewParameters(MatchData counts) => new()
    {
        ["sabotage1Fixed"] = counts.TotalSabotage_1_Fixed,
        ["sabotage2Fixed"] = counts.TotalSabotage_2_Fixed,
        ["sabotage3Fixed"] = counts.TotalSabotage_3_Fixed,
        ["totalSabotagesFixed"] = counts.TotalSabotagesFixedByThePlayer,
    };

    internal static Dictionary<string, object?> GetRoundParameters(Protocol.Rooms.Game room, int players, bool hasResult, Dictionary<string, object?> more)
    {
        var data = new Dictionary<string, object?>
        {
            ["allPlayers"] = players,
            ["matchID"] = room.MatchId,
            ["matchType"] = MatchData.GetCurrentMatchMode(),
        }.AddText("matchSessionId", room.SessionId);
        // Without a result the key is left out altogether instead of being set to null.
        if (hasResult) data["matchResult"] = GetResult(room);
        return data.AddAll(more);
    }

    static string GetResult(Protocol.Rooms.Game room)
    {
        // In game events the result also depends on whether the player is alive. The pattern is
        // false for a missing player too, so that case counts as not alive.
        if (room.IsGameEvent) return MatchData.getCurrentMatchStateForEvent(isAlive: Me is { IsAlive: true });
        return MatchData.getCurrentMatchState();
    }

    internal static Dictionary<string, object?> GetCommonParameters(Protocol.Rooms.Game room)
    {
        // The mode and privacy calls take no room; privacy comes from GameManager. The room passed
        // in should thus be the current one, or the data would mix two rooms. friendCount covers
        // friends among this room's players, whereas friendOnlineCount is the friend manager's own
        // total. If GameSettings is null, voiceSetting becomes an empty string.
        var data = new Dictionary<string, object?>
        {
            ["matchID"] = room.MatchId,
            ["matchType"] = MatchData.GetCurrentMatchMode(),
            ["matchPrivacy"] = MatchData.GetMatchPrivacy(),
            ["friendCount"] = room.Players.Count(player => VLFriendManager.Instance.IsFriend(VLConstants.ClientGameId, player.Id)),
            ["friendOnlineCount"] = VLFriendManager.Instance.OnlineFriendCount,
            ["voiceSetting"] = $"{room.GameSettings?.VoiceChat}",
        }.AddText("matchSessionId", room.SessionId);
        if (room.IsGameEvent)
        {
            data["ostraEventId"] = room.EventId;
            data["ostraEventBucketId"] = room.BucketId;
        }
        return data;
    }
}
