using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;

namespace Client;

/// <summary>
/// Turns messages of the realtime server into events of the game: first updates the data of the room, then informs the listeners.
/// Messages that belong to a single family of modes are left to its <see cref="MatchFamily"/>.
/// </summary>
public sealed class ServerEventReader(GameManager game)
{
    const string kStats = "stats";
    const string kSpectators = "specs";

    /// <summary>Code of the room that the player is leaving for another one; else empty.</summary>
    string mPreviousRoom = "";

    GameData Data => game.GameData;

    public void HandleServerEvents(string cmd, KeyValues data)
    {
        switch (cmd)
        {
            case AcsContract.SILENT_DIFF:
                Data.InlineDiffUpdateState(data);
                game.AcsEventsSystem.OnServerTick(new TickEventArgs());
                return;
            case AcsContract.GAMEENTERED:
                game.InGame = true;
                game.AcsEventsSystem.OnGameEntered();
                HandleGameEnterEvent();
                return;
            case RoomHandleCommands.PLAYER_CHANGING_ROOM:
                mPreviousRoom = Data.GetRoomCode();
                return;
            case AcsContract.ERROR_MSG:
                game.AcsEventsSystem.OnErrorData();
                return;
            case AcsContract.BACK_FROM_BACKGROUND:
                game.AcsEventsSystem.OnServerDataSync();
                return;
        }
        if (AcsContract.STATE_DIFF_CMDS.Contains(cmd))
            Data.DiffUpdateState(newState: cmd == AcsContract.FULLGAME, game.GetMyProfile().OstraEngineShortId, data, game.AcsEventsSystem);
        else if (!HandleRelay(cmd, data))
            HandleClassic(cmd, data);
    }

    /// <summary>
    /// Handles animations, chat messages and pings in actor-component rooms and, in all rooms, the refusal of a chat message. Returns false for other commands.
    /// </summary>
    bool HandleRelay(string cmd, KeyValues data)
    {
        switch (cmd)
        {
            case AcsContract.RELAY_ANIMATION:
                game.AcsEventsSystem.OnRelayData(data);
                Publish(new AnimationDataEvent { AnimationData = new AnimationData().WithSFS(data) });
                return true;
            case AcsContract.CHAT:
                game.AcsEventsSystem.OnChatData(data);
                Publish(new NewChatEvent { PlayerChat = new PlayerChat().WithSFS(data) });
                return true;
            case RoomHandleCommands.CHAT_TOO_FAST:
                Publish(new ChatTooFastEvent { Message = data.GetText(RequestKeys.MESSAGE) ?? "" });
                return true;
            case AcsContract.PING_MSG:
                // Pings are relayed like chat messages, so they raise DataChated, too.
                game.AcsEventsSystem.OnChatData(data);
                Publish(new PingMsgEvent { PingMessage = new PingMessage().WithSFS(data) });
                return true;
            default:
                return false;
        }
    }

    void HandleClassic(string cmd, KeyValues data)
    {
        GameStatus lastStatus = Data.Game?.GameStatus ?? GameStatus.NONE;
        var room = data.GetObject(ResponseKeys.GAME);
        if (room is not null)
        {
            bool isReset = data.GetBool(ResponseKeys.RESET_GAME);
            // A position alone isn't enough to add an unknown player.
            Data.DiffUpdateGame(isReset, room, addPlayers: cmd != RoomHandleCommands.GAME_POSITIONS_UPDATED);
        }
        PublishClassic(cmd, data, lastStatus);
        // Comes last, since a scene that receives the event may first move the players elsewhere.
        if (room is not null) game.UpdatePlayerPositions();
    }

    void PublishClassic(string cmd, KeyValues data, GameStatus lastStatus)
    {
        bool isOfMode = MatchFamilies.Current?.HandleServerEvents(cmd, data) == true;
        if (isOfMode || HandleZone(cmd, data)) return;
        KeyValues? eventData = data.GetObject(ResponseKeys.EVENT_DATA);
        if (HandleWithOptionalEventData(cmd, data, eventData)) return;
        if (eventData is not null) HandleRoom(cmd, eventData, lastStatus);
    }

    bool HandleZone(string cmd, KeyValues data)
    {
        switch (cmd)
        {
            case ZoneHandleCommands.SIGNIN_SUCCESS: Publish(new SigninSuccessEvent()); return true;
            case ZoneHandleCommands.PROFILE_UPDATED: SaveProfileAndRaiseEvent(new Profile().WithSFS(data)); return true;
            case ZoneHandleCommands.PLAYERGAME_UPDATED: SavePlayerGameAndRaiseEvent(new SFSPlayerGame().WithSFS(data)); return true;
            // SFSManager handles a refusal.
            case ZoneHandleCommands.JOINGAME_FAILED: return true;
            default: return false;
        }
    }

    /// <summary>Handles commands that may come without event data. Returns false for others.</summary>
    bool HandleWithOptionalEventData(string cmd, KeyValues data, KeyValues? eventData)
    {
        CoreEvent? gameEvent = ReadFromMessage(cmd, data) ?? ReadFromEventData(cmd, eventData);
        if (gameEvent is not null)
        {
            Publish(gameEvent);
            return true;
        }
        switch (cmd)
        {
            case RoomHandleCommands.EXTRA_PLAYER_RESPONCE:
                game.PublishEvent("ExtraPlayer", gameEvent: null);
                return true;
            case RoomHandleCommands.GAME_POSITIONS_UPDATED:
                // HandleClassic moves the players.
                return true;
            case RoomHandleCommands.PLAYER_MATCH_MISSION_STATS:
                var stats = ConditionValues.ConvertToValue(data);
                Publish(new MissionStatsEvent { Stats = stats });
                QZ_GameEventHandler.Instance().OnServerMissionStatUpdated?.Invoke(stats);
                return true;
            default:
                return false;
        }
    }

    /// <summary>Creates the event for a command whose fields are in the message itself, not in its event data. Returns null for others.</summary>
    static CoreEvent? ReadFromMessage(string cmd, KeyValues data) => cmd switch
    {
        RoomHandleCommands.GAME_TIMER_DONE => new GameTimerDoneEvent { TimerType = (TimerType)data.GetByte(ResponseKeys.TIMER_TYPE) },
        RoomHandleCommands.PLAYER_MATCH_START_STATS => new PlayerMatchStartStats(data.GetObject(kStats)),
        RoomHandleCommands.PLAYER_MATCH_END_STATS => new PlayerMatchEndStats(data.GetObject(kStats)),
        RoomHandleCommands.PLAYER_TIMER_DONE => new PlayerTimerDoneEvent
        {
            Id = data.GetText(ResponseKeys.PLAYER_ID) ?? "",
            TimerType = (TimerType)data.GetByte(ResponseKeys.TIMER_TYPE),
        },
        RoomHandleCommands.RELAY_ANIMATION => new AnimationDataEvent { AnimationData = new AnimationData().WithSFS(data) },
        RoomHandleCommands.REPLAY_FAILED => new ReplayFailedEvent { ErrorCode = (ErrorCode)data.GetByte(ResponseKeys.ERROR) },
        RoomHandleCommands.SPECTATOR_LIST =>
            new SpectatorsListEvent { Spectators = data.GetObjects(kSpectators)?.Select(s => new Player().WithSFS(s)).ToList() },
        _ => null,
    };

    /// <summary>Creates the event for a command that needs no fields, or whose fields are in the event data. Returns null for others.</summary>
    CoreEvent? ReadFromEventData(string cmd, KeyValues? eventData)
    {
        string id = eventData?.GetText(ResponseKeys.PLAYER_ID) ?? "";
        return cmd switch
        {
            RoomHandleCommands.CUSTOM_DATA_UPDATED => new GameCustomDataUpdatedEvent(),
            RoomHandleCommands.GAME_FULLSTATE => new FullStateRefreshEvent(),
            RoomHandleCommands.GAME_SETTINGS_UPDATED => new GameSettingsUpdatedEvent(),
            RoomHandleCommands.GAME_TIMER_UPDATE => new GameTimerUpdatedEvent { TimerType = (TimerType)(eventData?.GetByte(ResponseKeys.TIMER_TYPE) ?? 0) },
            RoomHandleCommands.NEW_CHAT_MESSAGE => new NewChatEvent { PlayerChat = Data.Game?.Chats?.LastOrDefault() },
            RoomHandleCommands.PLAYER_CUSTOM_DATA_UPDATED => new PlayerCustomDataUpdatedEvent { Id = id },
            RoomHandleCommands.SPECTATOR_COUNT_UPDATE => new SpectatorCountUpdatedEvent(),
            RoomHandleCommands.TASKBAR_UPDATED => new TaskbarUpdatedEvent(),
            RoomHandleCommands.VOTE_KICK_STARTED => new VoteKickStartedEvent { StartedByPlayerId = id },
            RoomHandleCommands.VOTE_KICK_UPDATED => new VoteKickUpdatedEvent(),
            RoomHandleCommands.VOTE_KICK_ENDED => new VoteKickEndedEvent { KickedPlayerId = id },
            _ => null,
        };
    }

    void HandleRoom(string cmd, KeyValues eventData, GameStatus lastStatus)
    {
        string id = eventData.GetText(ResponseKeys.PLAYER_ID) ?? "";
        string victim = eventData.GetText(ResponseKeys.VICTIM_ID) ?? "";
        string task = eventData.GetText(ResponseKeys.TASK_ID) ?? "";
        var taskType = (TaskType)eventData.GetByte(ResponseKeys.TASK_TYPE);
        long timeOut = eventData.GetLong(ResponseKeys.TIME_OUT);
        switch (cmd)
        {
            case RoomHandleCommands.GAME_ENTERED:
                Publish(new GameEnteredEvent { RoomName = eventData.GetText(ResponseKeys.GAME_ROOM) ?? "", AsClan = eventData.GetBool(ResponseKeys.AS_CLAN) });
                HandleGameEnterEvent();
                break;
            case RoomHandleCommands.GAME_STATUS_UPDATED:
                Publish(new GameStatusUpdatedEvent { LastStatus = lastStatus, CurrentServerTime = eventData.GetLong(ResponseKeys.SERVER_TIME) });
                // While the room was a replay lobby, the online status wasn't updated.
                if (lastStatus == GameStatus.REPLAY_LOBBY && game.gameState == SubState.Lobby) game.SetLobbyStateOnChat();
                break;
            case RoomHandleCommands.PLAYER_LEFT:
                if (RemovePlayer(id)) Publish(new PlayerLeftEvent { Id = id });
                break;
            case RoomHandleCommands.PLAYER_PLAYERGAME_UPDATED:
                Data.Game?.FindPlayer(id)?.WithSFS(eventData);
                Publish(new PlayerProfileUpdatedEvent { Id = id });
                break;
            case RoomHandleCommands.RESPONCE_PET_POWER_TIME:
                game.PublishEvent("PetPowerResponceEvent", new PetPowerEvent { PetPower = eventData.GetBool(ResponseKeys.PET_POWER), PlayerId = id });
                break;
            case RoomHandleCommands.PLAYER_EMERGENCY: Publish(new PlayerEmergencyCalledEvent { ById = id, EmergencyAnimationTimeout = timeOut }); break;
            case RoomHandleCommands.PLAYER_KILLED:
                Publish(new PlayerKilledEvent
                {
                    KillerId = id,
                    VictimId = victim,
                    KillAnimationTimeout = timeOut,
                    KillReason = (KillReason)eventData.GetByte(ResponseKeys.KILL_REASON),
                });
                break;
            case RoomHandleCommands.PLAYER_AVATAR_UPDATED: Publish(new PlayerAvatarUpdatedEvent { Id = id }); break;
            case RoomHandleCommands.PLAYER_CONNECTED_UPDATED: Publish(new PlayerConnectedUpdatedEvent { Id = id }); break;
            case RoomHandleCommands.PLAYER_INVINCIBILITY_UPDATED: Publish(new PlayerInvincibilityEvent { Id = id }); break;
            case RoomHandleCommands.PLAYER_JOINED: Publish(new PlayerJoinedEvent { Id = id }); break;
            case RoomHandleCommands.PLAYER_TIMER_UPDATE: Publish(new PlayerTimerUpdatedEvent { Id = id }); break;
            case RoomHandleCommands.PLAYER_VOTED: Publish(new PlayerVotedEvent { Id = id }); break;
            case RoomHandleCommands.PLAYER_WANTS_TO_REPLAY: Publish(new PlayerWantsToReplayEvent { Id = id }); break;
            case RoomHandleCommands.TASK_COMPLETED: Publish(new TaskCompletedEvent { TaskId = task, TaskType = taskType }); break;
            case RoomHandleCommands.TASK_FAILED: Publish(new TaskFailedEvent { TaskId = task, TaskType = taskType }); break;
        }
    }

    public void SaveProfileAndRaiseEvent(Profile profile)
    {
        Data.MyProfile = profile;
        Publish(new ProfileUpdatedEvent());
        game.ProfileManager.SaveProfileToLocalStorage(Data.MyProfile);
    }

    public void SavePlayerGameAndRaiseEvent(SFSPlayerGame playerGame)
    {
        Data.MyProfile.PlayerGame = playerGame;
        Publish(new ProfileUpdatedEvent());
        game.ProfileManager.SaveProfileToLocalStorage(Data.MyProfile);
    }

    /// <summary>
    /// Called when the player has entered a room. After a rejoin, opens the room's lobby or running match. After a usual entry, deletes what was saved for
    /// a rejoin.
    /// </summary>
    public void HandleGameEnterEvent()
    {
        // Friends who were invited to the previous room would no longer meet the player there. A party that moves on keeps its code.
        if (mPreviousRoom.Length > 0 && mPreviousRoom != Data.GetRoomCode()) VLRequestManager.Instance.CancelSentRequests(mPreviousRoom);
        mPreviousRoom = "";
        if (!game.isRejoiningRoom)
        {
            game.ForgetMatch();
            return;
        }
        // The saved room is kept for another rejoin, unless the time for that is over.
        if (game.IsSFSRoomEnded()) game.ForgetMatch();
        UIManager.Instance.PushLoadingScreen(isScene: false);
        QZUIManager.Instance.LoadGameLobby(isRejoin: true, hideLoading: true);
        QZPopUpManager.Instance?.HideCurrentActivePopUp();
        game.isRejoiningRoom = false;
    }

    void Publish(CoreEvent gameEvent)
    {
        // Messages of blocked players are dropped in rooms too.
        if (gameEvent is NewChatEvent { PlayerChat: { } chat } && VLSDKManager.Instance.IsUserBlocked(AccountOf(chat.PlayerId))) return;
        game.PublishEvent(gameEvent);
    }

    /// <summary>Account id of a player. Chat messages of actor-component rooms contain a short id instead.</summary>
    string AccountOf(string playerId) => Data.State.GetActorPlayer(playerId).PlayerIds()?.SEId ?? playerId;

    bool RemovePlayer(string id)
    {
        if (Data.Game?.PlayersInclGameEnd is not { } players) return false;
        int removed = players.RemoveAll(player => player.Id == id);
        if (removed == 0) return false;
        if (game.GameObjectData.PetDict.Remove(id, out Component? pet) && pet.IsAlive()) pet.Node.Destroy();
        return true;
    }
}
