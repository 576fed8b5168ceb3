using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;

namespace Client;

/// <summary>
/// The only owner of the connection to the realtime server: opens it, pumps its messages into the game once a
/// physics step, and reports each loss exactly once.
/// </summary>
public sealed class SFSManager : Component
{
    const string defaultZone = RoomSignIn.ZONE;
    internal const string kPlayerRecord = "pgd";

    /// <summary>Classic rooms take positions only in these statuses.</summary>
    public static readonly IReadOnlySet<GameStatus> MOVEMENT_ALLOWED_STATUS = new HashSet<GameStatus>
    {
        GameStatus.LOBBY, GameStatus.STARTING_MATCH, GameStatus.IN_PROGRESS, GameStatus.REPLAY_LOBBY,
        GameStatus.IN_PROGRESS_CUTSCENE, GameStatus.IN_ISLAND, GameStatus.IN_ISLAND_INT,
    };

    readonly List<CancellationTokenSource> mTimeOuts = [];
    RealtimeClient? sfs;
    bool isSignedIn;
    bool isBeingMovedToAnotherRoom;
    bool mSeeksRoom;
    int pingRate;

    /// <summary>Identifies this game to a server that asks for it; a setting of the deployment, never in the source.</summary>
    public static string ApiKey { get; set; } = "";

    /// <summary>What I said about myself in a classic room last, and how many of my changes it has not echoed yet.</summary>
    internal Position? lastMainPlayerPos { get; set; }
    internal PlayerCustomData? SentCustomData { get; set; }
    internal int CustomDataOnItsWay { get; set; }

    /// <summary>How often the player has left: what he had asked for before is no longer wanted.</summary>
    internal int Departures { get; private set; }

    public RoomHandle? GameRoom { get; private set; }
    public ConnectionStatus ConnectionStatus { get; private set; }
    public bool udpAvailable { get; private set; }

    /// <summary>The request that waits for the sign-in.</summary>
    public Action? Action { get; set; }

    /// <summary>While false, whatever the server sends is dropped.</summary>
    public bool isActive { get; set; }

    /// <summary>Let somebody watch the traffic.</summary>
    public Action<string, KeyValues>? traceGot { get; set; }
    public Action<string, KeyValues>? traceSent { get; set; }

    /// <summary>Opens a connection for the pending request, or sends it at once over one that is signed in.</summary>
    public void Connect()
    {
        if (IsConnected() && isSignedIn)
        {
            ConnectionStatus = ConnectionStatus.CONNECTED;
            RunPendingAction();
            return;
        }
        // Whoever asks again every few seconds must not begin anew each time: over a slow line that would never end.
        bool isUnderWay = sfs is not null && ConnectionStatus == ConnectionStatus.IN_PROGRESS;
        ArmTimeOut();
        ConnectionStatus = ConnectionStatus.IN_PROGRESS;
        if (isUnderWay || IsConnected()) return;
        Reset();
        sfs = new RealtimeClient();
        Listen(sfs);
        SetConnectionParameterAndEstablishConnection();
    }

    public void SetConnectionParameterAndEstablishConnection()
    {
        if (NetworkTrouble.Off) Schedule(() => OnConnectionLost("Connection lost on purpose"), 0);
        else sfs?.Connect(new RealtimeSettings(GetHostId(), ServerAddress.Current.RoomPort, ServerTrust.Trusts));
    }

    public string GetHostId() => QZRegionServerManager.Instance?.Host is { Length: > 0 } host ? host : ServerAddress.Current.Host;

    public void Login()
    {
        GameManager game = GameManager.GetInstance();
        Profile profile = game.GetMyProfile();
        game.CopyStatsToProfile();
        string? zone = QZRegionServerManager.Instance?.Zone;
        // The stored profile never holds the token; it comes from the session that is open now.
        profile.OstraEngineToken = VLSessionManager.GetInstance().GetSessionToken();
        KeyValues parameters = profile.ToSFS()
            .PutUtf(RoomSignIn.API_KEY, ApiKey)
            .PutUtf(kPlayerRecord, game.GetPlayerGameCustomData());
        sfs?.Login(profile.OstraEngineName, "", string.IsNullOrEmpty(zone) ? defaultZone : zone, parameters);
    }

    /// <summary>Forgets the connection without a word to anybody.</summary>
    public void Reset()
    {
        if (sfs is not null) Unlisten(sfs);
        sfs = null;
        isSignedIn = false;
        udpAvailable = false;
        pingRate = 0;
    }

    public void LeaveGame(LeaveGameReason reason, ErrorCode errorCode)
    {
        // A room that refuses him ends no other request.
        if (errorCode == ErrorCode.NONE)
        {
            Departures++;
            // a way back that still looked for its server would be waited for at home
            GameManager.GetInstance().isRejoiningRoom = false;
        }
        CheckAndRaiseDisconnectionEvent(ToDisconnectionReason(reason), errorCode);
        RoomHandle? room = GameRoom;
        GameRoom = null;
        MatchRules.Forget();
        if (sfs is null) return;
        if (room is not null && sfs.IsConnected) sfs.LeaveRoom(room);
        // The next request must not meet this connection while it closes.
        sfs.Disconnect();
        Reset();
    }

    public static DisconnectionReason ToDisconnectionReason(LeaveGameReason leaveGameReason) => leaveGameReason switch
    {
        LeaveGameReason.CONNECTION_TIMED_OUT => DisconnectionReason.CONNECTION_TIMED_OUT,
        LeaveGameReason.CLIENT_REQUESTED_LEAVE => DisconnectionReason.USER_REQUESTED_LEAVE,
        LeaveGameReason.DISCONNECTION => DisconnectionReason.CONNECTION_FAILED,
        LeaveGameReason.GAME_NO_LONGER_EXISTS => DisconnectionReason.GAME_NO_LONGER_EXISTS,
        LeaveGameReason.EVICT_INACTIVE_FOR_LONG => DisconnectionReason.EVICT_INACTIVE_FOR_LONG,
        LeaveGameReason.EVICT_HIGH_LATENCY => DisconnectionReason.EVICT_HIGH_LATENCY,
        LeaveGameReason.EVICT_KICKED => DisconnectionReason.EVICT_KICKED,
        _ => DisconnectionReason.UNKNOWN,
    };

    /// <summary>Ends the try, too: an answer that comes late must not take the player away from what he does by then.</summary>
    public void TimeoutConnection()
    {
        if (mSeeksRoom && IsConnectedToGameRoom())
        {
            OnRefused(ErrorCode.NONE);
            return;
        }
        HangUp();
        CheckAndRaiseDisconnectionEvent(DisconnectionReason.CONNECTION_TIMED_OUT, ErrorCode.NONE);
    }

    /// <summary>The single place that reports a loss; a connection whose loss is known already reports nothing more.</summary>
    public void CheckAndRaiseDisconnectionEvent(DisconnectionReason reason, ErrorCode errorCode)
    {
        if (ConnectionStatus == ConnectionStatus.DISCONNECTED) return;
        CancelTimeOuts();
        ConnectionStatus = ConnectionStatus.DISCONNECTED;
        DebugLogger.Log($"Realtime connection ended: {reason}");
        GameManager.GetInstance().PublishEvent(nameof(DisconnectedEvent), new DisconnectedEvent { Reason = reason, ErrorCode = errorCode });
    }

    public bool IsConnected() => sfs is { IsConnected: true };
    public bool IsConnectedToGameRoom() => sfs is { IsConnected: true } && GameRoom is not null && sfs.IsInRoom(GameRoom);
    public bool IsBeingMovedToAnotherRoom() => isBeingMovedToAnotherRoom;
    public int GetPingRate() => pingRate;
    public void ProcessEvents() => sfs?.ProcessEvents();

    public void SendToZone(string cmd, KeyValues data)
    {
        // A server hangs up on whoever speaks before it has let him in. How he looks by then it reads in his record.
        if (!IsConnected() || !isSignedIn) return;
        traceSent?.Invoke(cmd, data);
        if (cmd is ZoneSendCommands.HOST_GAME or ZoneSendCommands.QUICK_GAME or ZoneSendCommands.JOIN_GAME or ZoneSendCommands.REJOIN_GAME)
        {
            mSeeksRoom = true;
            ArmTimeOut();
        }
        sfs!.SendToZone(cmd, data);
    }

    public void SendToGameRoom(string cmd, KeyValues data)
    {
        if (IsConnectedToGameRoom()) SendToRoom(cmd, data, GameRoom);
    }

    public void SendToRoom(string cmd, KeyValues data, RoomHandle? room)
    {
        if (room is null || !IsConnected()) return;
        traceSent?.Invoke(cmd, data);
        sfs!.SendToRoom(cmd, data, room);
    }

    /// <summary>Breaks the connection as a lost network would.</summary>
    public void Cut() => sfs?.Cut();

    /// <summary>The server is no longer the chosen one.</summary>
    public void SwitchServerRegion() => HangUp();

    public void RaiseLatencyEvent(int latency)
    {
        pingRate = latency;
        GameManager.GetInstance().PublishEvent(nameof(LatencyMearsuredEvent), new LatencyMearsuredEvent { Latency = latency });
    }

    public void SendLatency(int latency)
    {
        if (GameManager.GetInstance().IsACS())
            this.UpdateComp(new Comp { Type = Types.UPDATABLE_LATENCY, Data = new LatencyComp { Latency = latency } });
        else
            SendToGameRoom(RoomSendCommands.LATENCY_UPDATE, new KeyValues(1).PutInt(RequestKeys.LATENCY, latency));
    }

    protected override void OnStep()
    {
        if (NetworkTrouble.Off && IsConnected()) Cut();
        ProcessEvents();
    }

    protected override void OnDestroyed()
    {
        CancelTimeOuts();
        sfs?.Disconnect();
        Reset();
    }

    /// <summary>Closes the connection, also one that is only being made, and drops what was meant for the server.</summary>
    void HangUp()
    {
        CancelTimeOuts();
        Action = null;
        sfs?.Disconnect();
        Reset();
    }

    void Listen(RealtimeClient client)
    {
        client.Connection += OnConnection;
        client.ConnectionLost += OnConnectionLost;
        client.LoggedIn += client.InitUdp;
        client.LoginError += OnLoginError;
        client.UdpInit += OnUdpInit;
        client.PingPong += OnPingPong;
        client.RoomLeft += OnRoomLeft;
        client.ExtensionResponse += OnExtensionResponse;
    }

    void Unlisten(RealtimeClient client)
    {
        client.Connection -= OnConnection;
        client.ConnectionLost -= OnConnectionLost;
        client.LoggedIn -= client.InitUdp;
        client.LoginError -= OnLoginError;
        client.UdpInit -= OnUdpInit;
        client.PingPong -= OnPingPong;
        client.RoomLeft -= OnRoomLeft;
        client.ExtensionResponse -= OnExtensionResponse;
    }

    void OnConnection(bool success, string why)
    {
        if (success)
        {
            isActive = true;
            Login();
            return;
        }
        Log.Write($"The realtime server can't be reached: {why}");
        OnConnectionLost(why);
    }

    void OnConnectionLost(string why)
    {
        Log.Write($"The line to the room is cut: {why}");
        Reset();
        CheckAndRaiseDisconnectionEvent(DisconnectionReason.CONNECTION_FAILED, ErrorCode.NONE);
    }

    /// <summary>The server may have hung up by now; this is still the reason.</summary>
    void OnLoginError(string message)
    {
        sfs?.Disconnect();
        CheckAndRaiseDisconnectionEvent(
            message == RoomSignIn.OUTDATED ? DisconnectionReason.APP_UPDATE_NEEDED : DisconnectionReason.CONNECTION_FAILED, ErrorCode.NONE);
    }

    void OnUdpInit(bool success) => udpAvailable = success;

    void OnPingPong(int latency)
    {
        RaiseLatencyEvent(latency);
        SendLatency(latency);
    }

    void OnRoomLeft(RoomHandle room)
    {
        if (GameRoom is null || isBeingMovedToAnotherRoom) return;
        Log.Write("The room has put me out");
        sfs?.Disconnect();
        CheckAndRaiseDisconnectionEvent(DisconnectionReason.CONNECTION_FAILED, ErrorCode.NONE);
    }

    void OnExtensionResponse(string cmd, KeyValues data)
    {
        if (!isActive || cmd.Length == 0) return;
        traceGot?.Invoke(cmd, data);
        OnServerResponse(cmd, data);
    }

    internal void OnServerResponse(string cmd, KeyValues data)
    {
        KeyValues? evd = data.GetObject(ResponseKeys.EVENT_DATA);
        switch (cmd)
        {
            case ZoneHandleCommands.SIGNIN_SUCCESS:
                MatchRules.Enter(data);
                OnSignedIn();
                break;
            case RoomHandleCommands.RULES:
                MatchRules.Take(data);
                return;
            case RoomHandleCommands.FRIENDS:
                LastParty.Meet(data.GetText(RequestKeys.CODE) ?? "", (GameMode)data.GetByte(RequestKeys.MODE), (GameMap)data.GetByte(RequestKeys.MAP),
                    data.GetText(RequestKeys.EVENT_ID) ?? "", data.GetTexts(ResponseKeys.FRIENDS) ?? []);
                return;
            case RoomHandleCommands.GAME_ENTERED:
                EnterRoom(evd?.GetText(ResponseKeys.GAME_ROOM));
                break;
            case AcsContract.GAMEENTERED:
                EnterRoom(data.GetText(ResponseKeys.GAME_ROOM));
                break;
            case ZoneHandleCommands.JOINGAME_FAILED:
                OnRefused((ErrorCode)data.GetByte(ResponseKeys.ERROR));
                break;
            case RoomHandleCommands.EVICT_PLAYER:
                var reason = (LeaveGameReason)(evd?.GetByte(ResponseKeys.LEAVE_GAME_REASON) ?? 0);
                // Only for somebody who fell silent may a room still keep the seat.
                if (reason != LeaveGameReason.EVICT_INACTIVE_FOR_LONG) GameManager.GetInstance().ForgetMatch();
                LeaveGame(reason, ErrorCode.NONE);
                break;
            case RoomHandleCommands.PLAYER_CUSTOM_DATA_UPDATED
                when evd?.GetText(ResponseKeys.PLAYER_ID) == GameManager.GetInstance().GameData.GetMyPlayer()?.Id:
                CustomDataOnItsWay = Math.Max(0, CustomDataOnItsWay - 1);
                break;
            case RoomHandleCommands.GAME_FULLSTATE:
                CustomDataOnItsWay = 0;
                break;
            case RoomHandleCommands.PLAYER_CHANGING_ROOM:
                isBeingMovedToAnotherRoom = true;
                break;
        }
        GameManager.GetInstance().HandleServerEvents(cmd, data);
    }

    /// <summary>A mistyped code must not cost a host his own room. A refusal for which he has not asked comes from that room, which puts him out.</summary>
    void OnRefused(ErrorCode error)
    {
        bool keepsRoom = mSeeksRoom && IsConnectedToGameRoom();
        EndSearch();
        if (keepsRoom) GameManager.GetInstance().PublishEvent(new JoinRefusedEvent { ErrorCode = error });
        else LeaveGame(error == ErrorCode.CODE_NOT_FOUND ? LeaveGameReason.GAME_NO_LONGER_EXISTS : LeaveGameReason.CLIENT_REQUESTED_LEAVE, error);
    }

    void OnSignedIn()
    {
        CancelTimeOuts();
        isSignedIn = true;
        ConnectionStatus = ConnectionStatus.CONNECTED;
        RunPendingAction();
        sfs?.EnableLagMonitor(true);
    }

    void RunPendingAction()
    {
        Action? action = Action;
        Action = null;
        action?.Invoke();
    }

    void EnterRoom(string? name)
    {
        GameRoom = sfs?.RoomByName(name);
        (isBeingMovedToAnotherRoom, CustomDataOnItsWay) = (false, 0);
        EndSearch();
    }

    /// <summary>The room has answered, or nobody waits for it any more.</summary>
    void EndSearch()
    {
        mSeeksRoom = false;
        CancelTimeOuts();
    }

    /// <summary>A connection and a room's answer take real time, however fast the game's own clocks run.</summary>
    void ArmTimeOut()
    {
        var stop = CancellationTokenSource.CreateLinkedTokenSource(Gone);
        mTimeOuts.Add(stop);
        WaitForTimeOut(stop.Token).Forget();
    }

    async Task WaitForTimeOut(CancellationToken stop)
    {
        await Task.Delay(TimeSpan.FromSeconds(GameSettingsManager.ConfigDetails.SFSTimeOutInSeconds), stop)
            .ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing | ConfigureAwaitOptions.ContinueOnCapturedContext);
        if (!stop.IsCancellationRequested) TimeoutConnection();
    }

    void CancelTimeOuts()
    {
        mTimeOuts.ForEach(timer => timer.Cancel());
        mTimeOuts.Clear();
    }
}
