using Client;
using Protocol.Rooms;
using QZ.Core;

namespace Tarsel.Analytics;

/// <summary>What the events tell of matches in classic rooms: their start, their end, and what the player did in between.</summary>
public sealed class ClassicMatchEvents
{
    const string kFirstStarted = "Ftue_Match_Started", kFirstEnded = "Ftue_Match_Ended", kFirstSkipped = "Skipped_First_Game", kClassicEvent = "sr.rg";

    bool mIsOpen;

    /// <summary>Of the match that runs, or of the last one.</summary>
    public static ClassicMatchEvents Current { get; private set; } = new();

    public int KillsMadeWhenBeingImposter { get; set; }
    public int BodyReportsByPlayer { get; set; }
    public int EmergencyMeetingCalled { get; set; }
    public int TotalTimesAdminUsed { get; set; }
    public int TotalTimesCameraUsed { get; set; }

    public int PetTaskCompleted { get; set; }
    public int KillsAtHiddenSpots { get; set; }

    /// <summary>How often the player hid in each room that has a place for it.</summary>
    SortedDictionary<int, int> Hides { get; } = [];

    /// <summary>Who was locked up at least once.</summary>
    public HashSet<string> Robbers { get; } = [];

    /// <summary>How often the player started each sabotage, or mended it.</summary>
    int[] Sabotages { get; } = new int[3];

    static GameManager Game => GameManager.GetInstance();
    static Protocol.Rooms.Game? Room => Game.GameData.Game;
    static Player? Me => Game.GameData.GetMyPlayer();
    static GameAnalyticsEventTracker Tracker => GameAnalyticsEventTracker.Instance;

    public static void Start()
    {
        if (Room is not { } room || Me is not { } me) return;
        Current = new() { mIsOpen = true };
        if (AnalyticsParameterTracking.TotalMatchesStarted == 0) Tracker.LogFTUEFunnel(kFirstStarted);
        QZGameAnalyticsDataHandler.Instance.TotalTaskCount = me.Tasks?.Count ?? 0;
        QZGameAnalyticsDataHandler.SetMapType(Game.Map);
        if (Game.IsPublic()) QZGameAnalyticsDataHandler.UpdateNumPublicGamesStartedInMap(Game.Map.ToString().ToLowerInvariant());
        QZGameAnalyticsDataHandler.SetCurrentMatchMode(Game.Mode);
        QZGameAnalyticsDataHandler.SetCurrentPlayerRole(me.IsDevil ? PlayerRole.eImposter : me.IsSpectator ? PlayerRole.eSpectator : PlayerRole.eCrewMate);
        QZGameAnalyticsDataHandler.setCurrentMatchState(MatchState.eInProgress);
        QZGameAnalyticsDataHandler.SetCurrentMatchPlayerCount(room.Players.Count);
        var told = Common(room);
        told["allPlayers"] = room.Players.Count;
        told["botPlayers"] = 0;
        told["preMatchWaitTime"] = (int)(new DateTimeOffset(Clock.Utc).ToUnixTimeSeconds() - QZGameAnalyticsDataHandler.Instance.LobbyJoinedTime);
        Tracker.LogMatchStarted(told);
        QZ_GameEventHandler.Instance().OnMatchStarted?.Invoke(told!);
        BaseGameAnalyticsHandler.LogGameStartedTransaction(room.EventId);
    }

    /// <summary>Each match ends once, whatever ends it.</summary>
    /// <param name="more">What only this kind of match tells.</param>
    public static void End(bool didWin, Dictionary<string, object?>? more = null)
    {
        Close(didWin ? MatchState.eWon : MatchState.eLost, didWin ? MatchStatus.Won : MatchStatus.Lost, QZPlayerMatchLeaveReason.eNone, more);
        if (AnalyticsParameterTracking.TotalMatchesStarted == 1) Tracker.LogFTUEFunnel(kFirstEnded);
    }

    public static void Leave(QZPlayerMatchLeaveReason reason)
    {
        if (Current.mIsOpen && AnalyticsParameterTracking.TotalMatchesStarted == 1) Tracker.LogFTUEFunnel(kFirstSkipped);
        Close(MatchState.eAbandoned, MatchStatus.Abandoned, reason);
    }

    /// <summary>A round of several begins; before the first there is no result yet.</summary>
    /// <param name="more">What only this kind of round tells.</param>
    public static void StartRound(Protocol.Rooms.Game room, int players, Dictionary<string, object?> more) =>
        Tracker.LogMatchRoundStarted(Round(room, players, room.CurrentSquidGameRound > 1, more));

    public static void EndRound(Protocol.Rooms.Game room, int players, Dictionary<string, object?> more)
    {
        var death = QZGameAnalyticsDataHandler.Instance.PlayerDeathReason;
        Tracker.LogMatchRoundEnded(Round(room, players, true, more).WithText("deathReason", QZGameAnalyticsDataHandler.GetDeathReason(death)));
    }

    /// <summary>The player has started the sabotage "S1" to "S3" (in the prison "JBS1" to "JBS3"), or mended it.</summary>
    public void CountSabotage(string id)
    {
        if (id.Length > 0 && id[^1] - '1' is >= 0 and < 3 and var number) Sabotages[number]++;
    }

    /// <param name="times">0 for a room in which nobody has hidden yet.</param>
    public void CountHide(int room, int times = 1) => Hides[room] = Hides.GetValueOrDefault(room) + times;

    static void Close(MatchState state, MatchStatus status, QZPlayerMatchLeaveReason reason, Dictionary<string, object?>? more = null)
    {
        if (!Current.mIsOpen || Room is not { } room || Me is not { } me) return;
        Current.mIsOpen = false;
        QZGameAnalyticsDataHandler.setCurrentMatchState(state);
        var told = Current.Details(room, me, reason).WithAll(more ?? []);
        Tracker.LogMatchEnded(status, told);
        QZ_GameEventHandler.Instance().OnMatchEnded?.Invoke(status, told!);
    }

    Dictionary<string, object?> Details(Protocol.Rooms.Game room, Player me, QZPlayerMatchLeaveReason reason)
    {
        var counts = QZGameAnalyticsDataHandler.Instance;
        var death = counts.PlayerDeathReason;
        QZGameAnalyticsDataHandler.SetMatchEndPlayerRole(death == QZPlayerDeathReason.eNone ? PlayerMatchEndRole.eAlivePlayer
            : me.IsSpectator ? PlayerMatchEndRole.eSpectator : PlayerMatchEndRole.eGhostPlayer);
        string did = me.IsDevil ? "Initiated" : "Fixed";
        var told = Common(room).WithAll(new()
        {
            ["matchResult"] = QZGameAnalyticsDataHandler.getCurrentMatchState(),
            ["disconnectedReason"] = QZGameAnalyticsDataHandler.GetMatchLeaveReson(reason),
            ["uiName"] = QZGameAnalyticsDataHandler.GetGameScreenForTracking(Game.gameState),
            ["bodyReported"] = BodyReportsByPlayer,
            ["minigameCompeleted"] = counts.MiniGamesCompletedCount,
            ["minigameAbandoned"] = counts.MiniGamesAbandonedCount,
            ["minigameFailed"] = counts.MiniGamesFailedCount,
            ["taskPercentageCompleted"] = TasksDone(me),
            ["emergencyMeeting"] = EmergencyMeetingCalled,
            ["facilityView1"] = TotalTimesCameraUsed,
            ["facilityView2"] = TotalTimesAdminUsed,
            ["remainingPlayers"] = room.Players.Count(player => player.IsAlive),
            [MatchAnalyticsData.kPingKey] = (int)counts.PingRateChangeList.DefaultIfEmpty().Average(),
            [$"totalSabotages{did}"] = Sabotages.Sum(),
            ["petTaskCompleted"] = PetTaskCompleted,
        }).WithText("deathReason", QZGameAnalyticsDataHandler.GetDeathReason(death))
            .WithText("hideCount", string.Join("_", Hides.Values)).WithText("hideSpotName", string.Join("_", Hides.Keys));
        if (me.IsDevil && Hides.Count > 0) told["hiddenImposterKills"] = KillsAtHiddenSpots;
        if (me.IsDevil && Robbers.Count > 0) told["uniqueRobberCount"] = Robbers.Count;
        for (int i = 0; i < Sabotages.Length; i++) told[$"sabotage{i + 1}{did}"] = Sabotages[i];
        if (me.IsDevil) told["imposterKills"] = KillsMadeWhenBeingImposter;
        if (room.IsGameEvent) told["ostraGameType"] = kClassicEvent;
        return told;
    }

    static Dictionary<string, object?> Round(Protocol.Rooms.Game room, int players, bool hasResult, Dictionary<string, object?> more)
    {
        var told = new Dictionary<string, object?>
        {
            ["allPlayers"] = players,
            ["matchID"] = room.MatchId,
            ["matchType"] = QZGameAnalyticsDataHandler.GetCurrentMatchMode(),
        }.WithText("matchSessionId", room.SessionId);
        if (hasResult) told["matchResult"] = room.IsGameEvent
            ? QZGameAnalyticsDataHandler.getCurrentMatchStateForEvent(Me is { IsAlive: true })
            : QZGameAnalyticsDataHandler.getCurrentMatchState();
        return told.WithAll(more);
    }

    static Dictionary<string, object?> Common(Protocol.Rooms.Game room)
    {
        var told = new Dictionary<string, object?>
        {
            ["matchID"] = room.MatchId,
            ["matchType"] = QZGameAnalyticsDataHandler.GetCurrentMatchMode(),
            ["matchPrivacy"] = QZGameAnalyticsDataHandler.GetMatchPrivacy(),
            ["friendCount"] = room.Players.Count(player => VLFriendManager.Instance.IsFriend(VLConstants.ClientGameId, player.Id)),
            ["friendOnlineCount"] = VLFriendManager.Instance.OnlineFriendCount,
            ["voiceSetting"] = $"{room.GameSettings?.VoiceChat}",
        }.WithText("matchSessionId", room.SessionId);
        return room.IsGameEvent ? told.WithAll(new() { ["ostraEventId"] = room.EventId, ["ostraEventBucketId"] = room.BucketId }) : told;
    }

    static int TasksDone(Player me) => me.IsDevil ? 0 : ShareOf(me.Tasks);

    /// <summary>Percent of what there was to do at the start.</summary>
    public static int ShareOf(List<Protocol.Rooms.Classic.Task>? tasks) =>
        QZGameAnalyticsDataHandler.Instance.TotalTaskCount is > 0 and var all ? (tasks?.Count(task => task.IsDone) ?? 0) * 100 / all : 0;
}
