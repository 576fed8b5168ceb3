using Client;
using Protocol.Rooms;
using QZ.Core;
using Counts = Tarsel.Analytics.QZGameAnalyticsDataHandler;

namespace Tarsel.Analytics;

/// <summary>What the events tell of matches in classic rooms, and how it is told.</summary>
public static class ClassicMatchEvents
{
    const string kClassicEvent = "sr.rg";

    static GameManager Game => GameManager.GetInstance();
    static Protocol.Rooms.Game? Room => Game.GameData.Game;
    static Player? Me => Game.GameData.GetMyPlayer();
    static GameAnalyticsEventTracker Tracker => GameAnalyticsEventTracker.Instance;

    extension(Counts counts)
    {
        public static void LogMatchStarted(Dictionary<string, object?> eventParams)
        {
            Counts.Instance.PetTaskCompleted = 0;
            Tracker.LogMatchStarted(eventParams);
            QZ_GameEventHandler.Instance().OnMatchStarted?.Invoke(eventParams!);
        }

        public static void LogMatchEnded(MatchStatus matchStatus, Dictionary<string, object?> eventParams)
        {
            Tracker.LogMatchEnded(matchStatus, eventParams);
            QZ_GameEventHandler.Instance().OnMatchEnded?.Invoke(matchStatus, eventParams!);
        }

        /// <summary>A round of several begins; before the first there is no result yet.</summary>
        /// <param name="gameSpecificParameters">What only this kind of round tells.</param>
        public static void LogMatchRoundStarted(int playerCount, Dictionary<string, object?> gameSpecificParameters)
        {
            if (Room is { } room) Tracker.LogMatchRoundStarted(Round(room, playerCount, room.CurrentSquidGameRound > 1, gameSpecificParameters));
        }

        public static void LogMatchRoundEnded(int playerCount, Dictionary<string, object?> gameSpecificParameters)
        {
            if (Room is { } room)
                Tracker.LogMatchRoundEnded(Round(room, playerCount, true, gameSpecificParameters)
                    .WithText("deathReason", Counts.GetDeathReason(Counts.Instance.PlayerDeathReason)));
        }

        /// <summary>All that is told of the match when it is over for me.</summary>
        public Dictionary<string, object?> GetMatchDetails(QZPlayerMatchLeaveReason matchLeaveReason)
        {
            if (Room is not { } room || Me is not { } me) return [];
            var death = counts.PlayerDeathReason;
            Counts.SetMatchEndPlayerRole(death == QZPlayerDeathReason.eNone ? PlayerMatchEndRole.eAlivePlayer
                : me.IsSpectator ? PlayerMatchEndRole.eSpectator : PlayerMatchEndRole.eGhostPlayer);
            var told = Common(room).WithAll(new()
            {
                ["matchResult"] = Counts.getCurrentMatchState(),
                ["disconnectedReason"] = Counts.GetMatchLeaveReson(matchLeaveReason),
                ["petTaskCompleted"] = counts.PetTaskCompleted,
                ["uiName"] = Counts.GetGameScreenForTracking(Game.gameState),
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
            }).WithText("deathReason", Counts.GetDeathReason(death)).WithAll(me.IsDevil
                ? new()
                {
                    ["imposterKills"] = counts.KillsMadeWhenBeingImposter,
                    ["sabotage1Initiated"] = counts.TotalSabotage_1_Initiated,
                    ["sabotage2Initiated"] = counts.TotalSabotage_2_Initiated,
                    ["sabotage3Initiated"] = counts.TotalSabotage_3_Initiated,
                    ["totalSabotagesInitiated"] = counts.TotalSabotagesInitiatedByThePlayer,
                }
                : new()
                {
                    ["sabotage1Fixed"] = counts.TotalSabotage_1_Fixed,
                    ["sabotage2Fixed"] = counts.TotalSabotage_2_Fixed,
                    ["sabotage3Fixed"] = counts.TotalSabotage_3_Fixed,
                    ["totalSabotagesFixed"] = counts.TotalSabotagesFixedByThePlayer,
                });
            if (counts.isMyPlayerACop) told["uniqueRobberCount"] = Game.GameObjectData.ClassicFigures.Values.Count(figure => figure.WasCapturedOnce);
            if (room.IsGameEvent) told["ostraGameType"] = kClassicEvent;
            if (MatchTraits.Current.Hunters != HunterKind.Seekers) return told;
            var hides = counts.GetHideStateDetails();
            if (me.IsDevil) told["hiddenImposterKills"] = hides.numImposterKills;
            return told.WithText("hideCount", hides.hideCount).WithText("hideSpotName", hides.hideSpotName);
        }
    }

    internal static Dictionary<string, object?> Round(Protocol.Rooms.Game room, int players, bool hasResult, Dictionary<string, object?> more)
    {
        var told = new Dictionary<string, object?>
        {
            ["allPlayers"] = players,
            ["matchID"] = room.MatchId,
            ["matchType"] = Counts.GetCurrentMatchMode(),
        }.WithText("matchSessionId", room.SessionId);
        if (hasResult) told["matchResult"] = room.IsGameEvent
            ? Counts.getCurrentMatchStateForEvent(Me is { IsAlive: true })
            : Counts.getCurrentMatchState();
        return told.WithAll(more);
    }

    internal static Dictionary<string, object?> Common(Protocol.Rooms.Game room)
    {
        var told = new Dictionary<string, object?>
        {
            ["matchID"] = room.MatchId,
            ["matchType"] = Counts.GetCurrentMatchMode(),
            ["matchPrivacy"] = Counts.GetMatchPrivacy(),
            ["friendCount"] = room.Players.Count(player => VLFriendManager.Instance.IsFriend(VLConstants.ClientGameId, player.Id)),
            ["friendOnlineCount"] = VLFriendManager.Instance.OnlineFriendCount,
            ["voiceSetting"] = $"{room.GameSettings?.VoiceChat}",
        }.WithText("matchSessionId", room.SessionId);
        return room.IsGameEvent ? told.WithAll(new() { ["ostraEventId"] = room.EventId, ["ostraEventBucketId"] = room.BucketId }) : told;
    }
}
