using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;

namespace Client;

/// <summary>Owns the connection to the realtime server, and handles its messages in each physics step.</summary>
public sealed class SFSManager : Component
{
    const string defaultZone = RoomSignIn.ZONE;
    internal const string kPlayerRecord = "pgd";

    /// <summary>Statuses in which the player's position is sent to classic rooms.</summary>
    public static readonly IReadOnlySet<GameStatus> MOVEMENT_ALLOWED_STATUS = new HashSet<GameStatus>
    {
        GameStatus.LOBBY, GameStatus.STARTING_MATCH, GameStatus.IN_PROGRESS, GameStatus.REPLAY_LOBBY,
        GameStatus.IN_PROGRESS_CUTSCENE, GameStatus.IN_ISLAND, GameStatus.IN_ISLAND_INT,
    };

    /// <summary>Time limits that are running. A new one doesn't extend the others: the first to end counts.</summary>
    readonly List<CancellationTokenSource> mTimeOuts = [];

    RealtimeClient? sfs;
    bool isSignedIn;
    bool isBeingMovedToAnotherRoom;
    bool mIsWaitingForRoom;
    int pingRate;

    /// <summary>Key that identifies this game to servers that require one. It is set by the deployment and must never be in the source code.</summary>
    public static string ApiKey { get; set; } = "";

    /// <summary>Position that was last sent to a classic room.</summary>
    internal Position? lastMainPlayerPos { get; set; }

    /// <summary>Custom data that was last sent to a classic room.</summary>
    internal PlayerCustomData? SentCustomData { get; set; }

    /// <summary>Number of changes to the custom data that the classic room hasn't confirmed yet.</summary>
    internal int UnconfirmedChanges { get; set; }

    /// <summary>Number of times that the player has left a room or given up joining one. Requests from before are no longer wanted.</summary>
    internal int LeaveCount { get; private set; }

    public RoomHandle? GameRoom { get; private set; }
    public ConnectionStatus ConnectionStatus { get; private set; }
    public bool udpAvailable { get; private set; }

    /// <summary>The request that is sent after the sign-in.</summary>
    public Action? Action { get; set; }

    /// <summary>While false, messages from the server are ignored.</summary>
    public bool isActive { get; set; }

    /// <summary>Called with the command and data of every message that is handled.</summary>
    public Action<string, KeyValues>? traceGot { get; set; }

    /// <summary>Called with the command and data of every message that is sent.</summary>
    public Action<string, KeyValues>? traceSent { get; set; }

    /// <summary>Opens a connection for the pending request. If the player is signed in already, sends the request at once.</summary>
    public void Connect()
    {
        if (IsConnected() && isSignedIn)
        {
            ConnectionStatus = ConnectionStatus.CONNECTED;
            RunPendingAction();
            return;
        }
        bool isConnecting = sfs is not null && ConnectionStatus == ConnectionStatus.IN_PROGRESS;
        bool isSigningIn = IsConnected() && !isSignedIn;
        StartTimeOut();
        ConnectionStatus = ConnectionStatus.IN_PROGRESS;
        // A request that is repeated every few seconds must not restart the connection, or it would never succeed over a slow network.
        if (isConnecting || isSigningIn) return;
        Reset();
        sfs = new RealtimeClient();
        Listen(sfs);
        SetConnectionParameterAndEstablishConnection();
    }

    public void SetConnectionParameterAndEstablishConnection()
    {
        // NetworkTrouble simulates the loss of the network. Like a real failure, this one is only reported after the method has returned.
        if (NetworkTrouble.IsOffline) Schedule(() => OnConnectionLost("Connection lost on purpose"), after: 0);
        else sfs?.Connect(new RealtimeSettings(GetHostId(), ServerAddress.Current.RoomPort, ServerTrust.Trusts));
    }

    public string GetHostId() => QZRegionServerManager.Instance?.Host is { Length: > 0 } host ? host : ServerAddress.Current.Host;

    public void Login()
    {
        GameManager game = GameManager.GetInstance();
        Profile profile = game.GetMyProfile();
        game.CopyStatsToProfile();
        string? zone = QZRegionServerManager.Instance?.Zone;
        // The stored profile never contains the token, so it is taken from the current session.
        profile.OstraEngineToken = VLSessionManager.GetInstance().GetSessionToken();
        KeyValues parameters = profile.ToSFS()
            .PutUtf(RoomSignIn.API_KEY, ApiKey)
            .PutUtf(kPlayerRecord, game.GetPlayerGameCustomData());
        sfs?.Login(profile.OstraEngineName, password: "", string.IsNullOrEmpty(zone) ? defaultZone : zone, parameters);
    }

    /// <summary>Forgets the connection. Neither closes it nor reports its end.</summary>
    public void Reset()
    {
        if (sfs is not null) Unlisten(sfs);
        sfs = null;
        isSignedIn = false;
        udpAvailable = false;
        pingRate = 0;
    }

    /// <summary>Leaves the room, closes the connection, and reports why.</summary>
    /// <param name="errorCode">NONE unless a room has refused the player.</param>
    public void LeaveGame(LeaveGameReason reason, ErrorCode errorCode)
    {
        // A refusal by a room must not cancel other requests.
        if (errorCode == ErrorCode.NONE)
        {
            LeaveCount++;
            // Otherwise the home screen would keep waiting for a rejoin that is cancelled here.
            GameManager.GetInstance().isRejoiningRoom = false;
        }
        CheckAndRaiseDisconnectionEvent(ToDisconnectionReason(reason), errorCode);
        RoomHandle? room = GameRoom;
        GameRoom = null;
        MatchRules.ClearRoomRules();
        if (sfs is null) return;
        if (room is not null && sfs.IsConnected) sfs.LeaveRoom(room);
        sfs.Disconnect();
        // The next request must not use this connection while it is closing.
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

    /// <summary>True while the player is in a room and waits for another one.</summary>
    bool IsAskingForAnotherRoom => mIsWaitingForRoom && IsConnectedToGameRoom();

    /// <summary>
    /// Called when the server hasn't responded in time. If the player is in a room and has asked for another one, they stay in the current room.
    /// Otherwise the connection is closed, since a late response must not interrupt the player.
    /// </summary>
    public void TimeoutConnection()
    {
        if (IsAskingForAnotherRoom)
        {
            StayInRoom(ErrorCode.NONE);
            return;
        }
        CloseConnection();
        CheckAndRaiseDisconnectionEvent(DisconnectionReason.CONNECTION_TIMED_OUT, ErrorCode.NONE);
    }

    /// <summary>Reports that the connection has ended, unless it already counts as disconnected.</summary>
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
        // The server closes connections that send anything before the sign-in. A changed outfit isn't lost: the server reads it when the player signs in.
        if (!IsConnected() || !isSignedIn) return;
        traceSent?.Invoke(cmd, data);
        bool asksForRoom = cmd is ZoneSendCommands.HOST_GAME or ZoneSendCommands.QUICK_GAME or ZoneSendCommands.JOIN_GAME or ZoneSendCommands.REJOIN_GAME;
        if (asksForRoom)
        {
            mIsWaitingForRoom = true;
            StartTimeOut();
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

    /// <summary>Breaks the connection as if the network were lost.</summary>
    public void Cut() => sfs?.Cut();

    /// <summary>Closes the connection, since another server has been chosen.</summary>
    public void SwitchServerRegion() => CloseConnection();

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
            SendToGameRoom(RoomSendCommands.LATENCY_UPDATE, new KeyValues(capacity: 1).PutInt(RequestKeys.LATENCY, latency));
    }

    protected override void OnStep()
    {
        if (NetworkTrouble.IsOffline && IsConnected()) Cut();
        ProcessEvents();
    }

    protected override void OnDestroyed()
    {
        CancelTimeOuts();
        sfs?.Disconnect();
        Reset();
    }

    /// <summary>Closes the connection, even if it is still being opened, and drops the pending request.</summary>
    void CloseConnection()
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

    void OnConnection(bool success, string error)
    {
        if (success)
        {
            isActive = true;
            Login();
            return;
        }
        Log.Write($"The realtime server can't be reached: {error}");
        OnConnectionLost(error);
    }

    void OnConnectionLost(string error)
    {
        Log.Write($"The connection to the rooms was lost: {error}");
        Reset();
        CheckAndRaiseDisconnectionEvent(DisconnectionReason.CONNECTION_FAILED, ErrorCode.NONE);
    }

    /// <summary>Called when the server refuses the sign-in, for example because the client is outdated. Closes the connection.</summary>
    void OnLoginError(string message)
    {
        sfs?.Disconnect();
        DisconnectionReason reason = message == RoomSignIn.OUTDATED ? DisconnectionReason.APP_UPDATE_NEEDED : DisconnectionReason.CONNECTION_FAILED;
        CheckAndRaiseDisconnectionEvent(reason, ErrorCode.NONE);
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
        Log.Write("The room has removed the player");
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
        // The cases that return deal with their message completely. All other messages are also passed on below.
        switch (cmd)
        {
            case ZoneHandleCommands.SIGNIN_SUCCESS:
                MatchRules.SetServerRules(data);
                OnSignedIn();
                break;
            case RoomHandleCommands.RULES:
                MatchRules.SetRoomRules(data);
                return;
            case RoomHandleCommands.FRIENDS:
                LastParty.Meet(
                    data.GetText(RequestKeys.CODE) ?? "",
                    (GameMode)data.GetByte(RequestKeys.MODE),
                    (GameMap)data.GetByte(RequestKeys.MAP),
                    data.GetText(RequestKeys.EVENT_ID) ?? "",
                    data.GetTexts(ResponseKeys.FRIENDS) ?? []);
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
                var reason = (LeaveGameReason?)evd?.GetByte(ResponseKeys.LEAVE_GAME_REASON) ?? LeaveGameReason.NONE;
                // Only a player who was evicted for inactivity may have kept their seat. Others can't rejoin the match.
                if (reason != LeaveGameReason.EVICT_INACTIVE_FOR_LONG) GameManager.GetInstance().ForgetMatch();
                LeaveGame(reason, ErrorCode.NONE);
                break;
            case RoomHandleCommands.PLAYER_CUSTOM_DATA_UPDATED
                when evd?.GetText(ResponseKeys.PLAYER_ID) == GameManager.GetInstance().GameData.GetMyPlayer()?.Id:
                UnconfirmedChanges = Math.Max(0, UnconfirmedChanges - 1);
                break;
            case RoomHandleCommands.GAME_FULLSTATE:
                UnconfirmedChanges = 0;
                break;
            case RoomHandleCommands.PLAYER_CHANGING_ROOM:
                isBeingMovedToAnotherRoom = true;
                break;
        }
        GameManager.GetInstance().HandleServerEvents(cmd, data);
    }

    /// <summary>
    /// Called when a room refuses the player. If the player is in a room and has asked for another one, for instance with a mistyped code, they stay
    /// in the current room. Otherwise the connection is closed.
    /// </summary>
    void OnRefused(ErrorCode error)
    {
        if (IsAskingForAnotherRoom)
        {
            StayInRoom(error);
            return;
        }
        EndSearch();
        bool isRoomGone = error == ErrorCode.CODE_NOT_FOUND;
        // Other refusals have the same reason as a player who leaves on purpose. Only the error code tells them apart.
        LeaveGame(isRoomGone ? LeaveGameReason.GAME_NO_LONGER_EXISTS : LeaveGameReason.CLIENT_REQUESTED_LEAVE, error);
    }

    /// <summary>Stops waiting for the other room, and reports that the player stays in the current one.</summary>
    /// <param name="error">Why the other room has refused the player; NONE if it hasn't responded.</param>
    void StayInRoom(ErrorCode error)
    {
        EndSearch();
        GameManager.GetInstance().PublishEvent(new JoinRefusedEvent { ErrorCode = error });
    }

    void OnSignedIn()
    {
        CancelTimeOuts();
        isSignedIn = true;
        ConnectionStatus = ConnectionStatus.CONNECTED;
        RunPendingAction();
        sfs?.EnableLagMonitor(enabled: true);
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
        isBeingMovedToAnotherRoom = false;
        UnconfirmedChanges = 0;
        EndSearch();
    }

    /// <summary>Stops waiting for a room that has responded or is no longer wanted.</summary>
    void EndSearch()
    {
        mIsWaitingForRoom = false;
        CancelTimeOuts();
    }

    /// <summary>Starts the time limit for a connection or for the response of a room. It uses real time, since the game's clock may run faster.</summary>
    void StartTimeOut()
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
