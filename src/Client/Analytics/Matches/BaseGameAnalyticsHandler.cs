using Client;
using Protocol.Rooms;
using Tarsel.Analytics;

namespace QZ.Core;

/// <summary>Base class for handlers that log when the player starts or rejoins a match, and how the match ended for them.</summary>
public abstract class BaseGameAnalyticsHandler : IGameAnalyticsHandler, IDisposable
{
    protected readonly GameManager gameManager;

    // True at first, since a connection lost in the lobby before the first match isn't an abandoned match.
    bool didLogMatchEnd = true;

    protected BaseGameAnalyticsHandler(GameManager gameManager)
    {
        this.gameManager = gameManager;
        gameManager.OnGameEndResponse += OnGameEndResponseReceived;
        gameManager.RaiseEvent += OnEventRaisedByGameManager;
        GameActionManager.ApplicationActions.OnApplicationPause += OnApplicationPause;
    }

    /// <summary>True if the current room is of the kind that this handler reports on.</summary>
    protected abstract bool HasRoom { get; }

    /// <summary>True from the start of a match until its end has been handled.</summary>
    protected bool IsOpen => !didLogMatchEnd && HasRoom;

    protected static GameAnalyticsEventTracker Tracker => GameAnalyticsEventTracker.Instance;

    public void Dispose()
    {
        QZGameAnalyticsDataHandler.ClearInstance();
        Cleanup();
        GC.SuppressFinalize(this);
    }

    public void SendMatchSummaryEvent(QZPlayerMatchLeaveReason leaveReason, MatchStatus matchStatus,
        ErrorCode errorCode = ErrorCode.NONE, Dictionary<string, object?>? parameters = null)
    {
        if (!IsOpen) return;
        didLogMatchEnd = true;
        if (matchStatus == MatchStatus.Abandoned) QZGameAnalyticsDataHandler.setCurrentMatchState(MatchState.eAbandoned);
        var data = GetMatchEndData(leaveReason, errorCode);
        if (IsSpectating(data)) return;
        QZGameAnalyticsDataHandler.LogMatchEnded(matchStatus, data.AddAll(parameters));
    }

    protected abstract Dictionary<string, object?> GetMatchStartData();
    protected abstract Dictionary<string, object?> GetMatchEndData(QZPlayerMatchLeaveReason leaveReason, ErrorCode errorCode);
    protected abstract string GetEventId();

    /// <summary>Called with the backend's response to the end of the match.</summary>
    protected virtual void OnGameEndResponseReceived(GameEndResponse gameEndResponse) { }
    protected virtual void LogMatchStarted(Dictionary<string, object?> parameters) => Tracker.LogMatchStarted(parameters);

    protected virtual void Cleanup()
    {
        gameManager.OnGameEndResponse -= OnGameEndResponseReceived;
        gameManager.RaiseEvent -= OnEventRaisedByGameManager;
        GameActionManager.ApplicationActions.OnApplicationPause -= OnApplicationPause;
    }

    protected void SendMatchStartedEvents(bool isRejoin)
    {
        didLogMatchEnd = false;
        var parameters = GetMatchStartData();
        parameters["isRejoin"] = isRejoin ? 1 : 0;
        if (IsSpectating(parameters)) SendSpectateStartedEvents();
        else LogMatchStarted(parameters);
        LogGameStartedTransaction(GetEventId());
    }

    protected void SendSpectateStartedEvents() => Tracker.LogEventWithBasicParameters("spectateStarted", GetMatchStartData());

    /// <summary>Seconds since the player entered the lobby; 0 if there was no lobby.</summary>
    protected static int GetWaitTime()
    {
        int joinedTime = QZGameAnalyticsDataHandler.Instance.LobbyJoinedTime;
        return joinedTime > 0 ? (int)(Util.CurrentUTCTimestamp - joinedTime) : 0;
    }

    protected static int GetOnlineFriendCount() => VLFriendManager.Instance.OnlineFriendCount;

    static bool IsSpectating(Dictionary<string, object?> data) => data.GetValueOrDefault(MatchAnalyticsData.SPECTATOR_KEY) is true;

    public static void LogGameStartedTransaction(string eventId)
    {
        if (GameEventManager.GetInstance()?.GetCachedGameEventEntryDetail(eventId) is not { } entry) return;
        var spent = new List<TransactionItem>();
        if (entry.eventCustomData?.eventFee is { } fee)
            spent.Add(TransactionItem.GetTransactionCurrency(name: fee.Type, type: fee.Type, (float)Math.Ceiling(fee.Value)));
        Tracker.LogTransaction(new TransactionArgs
        {
            transactionName = GameAnalyticsEventTracker.IGPTransaction,
            transactionType = GameAnalyticsEventTracker.kInGame,
            SpentProds = spent,
            RecvdProds = [TransactionItem.GetTransactionItem(eventId, "event", amount: 1)],
        });
    }

    void OnEventRaisedByGameManager(string name, CoreEvent? coreEvent)
    {
        if (coreEvent is not DisconnectedEvent lost) return;
        // Despite its name, this flag is true while the player is in a match.
        if (gameManager.ProfileManager is { } profile) profile.IsAbandoned = false;
        // QuitMatch takes care of the match summary of players who leave on purpose. A room that no longer exists wasn't abandoned.
        if (lost.Reason is DisconnectionReason.USER_REQUESTED_LEAVE or DisconnectionReason.GAME_NO_LONGER_EXISTS) return;
        if (!IsOpen) return;
        // In classic rooms, the summary of the match contains this death reason, so it is set first. The event for the death itself always says "Abandon".
        if (lost.Reason == DisconnectionReason.EVICT_KICKED)
            QZGameAnalyticsDataHandler.Instance.PlayerDeathReason = KickedAs(gameManager.GameData.GetMyPlayer()?.DeadReason);
        SendMatchSummaryEvent(LeaveReason(lost.Reason), MatchStatus.Abandoned, lost.ErrorCode);
        SendPlayerDeath(QZPlayerDeathReason.eAbandon);
    }

    /// <summary>Death reason of a kicked player, which shows whether they were eliminated before.</summary>
    static QZPlayerDeathReason KickedAs(DeadReason? dead) => dead switch
    {
        DeadReason.KILLED => QZPlayerDeathReason.eKilledKicked,
        DeadReason.EJECTED => QZPlayerDeathReason.eEjectedKicked,
        _ => QZPlayerDeathReason.eKicked,
    };

    static QZPlayerMatchLeaveReason LeaveReason(DisconnectionReason reason) => reason switch
    {
        DisconnectionReason.CONNECTION_FAILED => QZPlayerMatchLeaveReason.eConnectionFailed,
        DisconnectionReason.APP_BACKGROUNDED => QZPlayerMatchLeaveReason.eBackgroundApp,
        DisconnectionReason.EVICT_INACTIVE_FOR_LONG => QZPlayerMatchLeaveReason.eEvictInactiveForLong,
        DisconnectionReason.EVICT_HIGH_LATENCY => QZPlayerMatchLeaveReason.eHighPingRate,
        DisconnectionReason.EVICT_KICKED => QZPlayerMatchLeaveReason.eKicked,
        DisconnectionReason.CONNECTION_TIMED_OUT => QZPlayerMatchLeaveReason.eConnectionTimedOut,
        _ => QZPlayerMatchLeaveReason.eNone,
    };

    static void SendPlayerDeath(QZPlayerDeathReason deathReason) =>
        QZGameAnalyticsDataHandler.LogPlayerDeathEvent(QZGameAnalyticsDataHandler.GetDeathReason(deathReason));

    void OnApplicationPause(bool paused)
    {
        if (!paused && gameManager.InGame && !gameManager.SFS.IsConnectedToGameRoom())
            SendMatchSummaryEvent(QZPlayerMatchLeaveReason.eBackgroundApp, MatchStatus.Abandoned);
    }
}
