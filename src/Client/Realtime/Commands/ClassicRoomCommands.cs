/*
 * Turns actions of the player in a classic room into named commands, which leave through
 * SFSManager.SendToGameRoom. A public method picks the command and its arguments; the private
 * helpers at the end build the records for the recurring shapes: no argument, a task id, a player
 * id or a timer. Commands with other data build their record in place. The methods return nothing,
 * so a caller can't read from them whether the room accepted a command. Only UpdateActiveStatus
 * also changes state on the client.
 */
using Protocol;
using Protocol.Rooms;
using Timer = Protocol.Rooms.Classic.Timer;

namespace Client;

/// <summary>Commands to classic rooms, for example to start a match, do a task or vote.</summary>
public static class ClassicRoomCommands
{
    public static void StartGame(this SFSManager sfs) => sfs.Send(RoomSendCommands.START_MATCH);
    public static void StartMaze(this SFSManager sfs) => sfs.Send(RoomSendCommands.START_MAZE);
    public static void LeaveMaze(this SFSManager sfs) => sfs.Send(RoomSendCommands.LEAVE_MAZE);
    public static void FinishMaze(this SFSManager sfs) => sfs.Send(RoomSendCommands.COMPLETE_MAZE);
    public static void CallEmergencyMeeting(this SFSManager sfs) => sfs.Send(RoomSendCommands.EMERGENCY_MEETING);
    /// <summary>
    /// Only asks for the state; nothing is returned here, so callers can't use the new state right
    /// after the call.
    /// </summary>
    public static void FetchLatestState(this SFSManager sfs) => sfs.Send(RoomSendCommands.REFRESH_FULL_STATE);
    public static void ListSpectators(this SFSManager sfs) => sfs.Send(RoomSendCommands.LIST_SPECTATORS);

    public static void UpdateGameSettings(this SFSManager sfs, GameSettings gameSettings) =>
        sfs.SendToGameRoom(RoomSendCommands.UPDATE_GAME_SETTINGS, gameSettings.ToSFS());

    /// <summary>
    /// Starting, completing and failing a task send the same record with just the task id, so the
    /// command alone tells them apart.
    /// </summary>
    public static void StartTask(this SFSManager sfs, string taskId) => sfs.SendTask(RoomSendCommands.START_TASK, taskId);
    public static void CompleteTask(this SFSManager sfs, string taskId) => sfs.SendTask(RoomSendCommands.COMPLETE_TASK, taskId);
    public static void FailTask(this SFSManager sfs, string taskId) => sfs.SendTask(RoomSendCommands.FAIL_TASK, taskId);

    /// <summary>
    /// Only the id of the player object is sent, so the object must not be null.
    /// </summary>
    public static void ReportBody(this SFSManager sfs, Player body) => sfs.SendPlayer(RoomSendCommands.REPORT, body.Id);
    public static void KillPlayer(this SFSManager sfs, Player victim) => sfs.SendPlayer(RoomSendCommands.KILL, victim.Id);
    public static void CapturePlayer(this SFSManager sfs, Player victim) => sfs.SendPlayer(RoomSendCommands.CAPTURE, victim.Id);
    public static void ReleasePlayer(this SFSManager sfs, Player victim) => sfs.SendPlayer(RoomSendCommands.RELEASE, victim.Id);
    public static void VotePlayer(this SFSManager sfs, string voteAgainstPlayerId) => sfs.SendPlayer(RoomSendCommands.VOTE, voteAgainstPlayerId);
    /// <summary>
    /// Skipping is an ordinary vote with Player.SKIP in place of a player's id, under the same
    /// command and key as VotePlayer.
    /// </summary>
    public static void SkipVote(this SFSManager sfs) => sfs.SendPlayer(RoomSendCommands.VOTE, Player.SKIP);
    public static void VoteToKickPlayer(this SFSManager sfs, string voteAgainstPlayerId) => sfs.SendPlayer(RoomSendCommands.VOTE_KICK, voteAgainstPlayerId);

    /// <summary>
    /// Shares the VOTE command with VotePlayer and SkipVote, but fills VOTED_FOR_GAME instead of
    /// PLAYER_ID, so the key shows which kind of vote it is. The type travels as one byte, so
    /// values of SquidGameType must stay within 0 to 255.
    /// </summary>
    public static void VoteForGame(this SFSManager sfs, SquidGameType gameType) =>
        sfs.SendToGameRoom(RoomSendCommands.VOTE, new KeyValues(capacity: 1).PutByte(Player.VOTED_FOR_GAME, (byte)gameType));

    /// <summary>
    /// Sets only the tap rate; the other members of the new record keep their initial values.
    /// </summary>
    public static void TapPerSecondData(this SFSManager sfs, int iTapPerSec) =>
        sfs.SendToGameRoom(RoomSendCommands.UPDATE_PLAYER_BATTLE_ROYALE_DATA, new PlayerBattleRoyaleData { TapRate = iTapPerSec }.ToSFS());

    /// <param name="index">Type of the power, as in <see cref="ActivePetPower"/>.</param>
    public static void SendPetPowerData(this SFSManager sfs, string PlayerId, float PetPowerTime, float CoolDownTime, int index) =>
        sfs.SendToGameRoom(RoomSendCommands.SET_PET_POWER_TIME, new KeyValues(capacity: 4)
            .PutUtf(RequestKeys.PLAYER_ID, PlayerId)
            .PutInt(RequestKeys.PET_POWER_TIMER, (int)PetPowerTime)
            .PutInt(RequestKeys.PET_COOL_TIMER, (int)CoolDownTime)
            .PutInt(RequestKeys.PET_POWER_TYPE, index));

    /// <summary>
    /// Takes the same record as SendPlayerTimer; the command alone decides which of the two timers
    /// is set.
    /// </summary>
    public static void SendGameTimer(this SFSManager sfs, Timer timer) => sfs.SendTimer(RoomSendCommands.SET_GAME_TIMER, timer);
    public static void SendPlayerTimer(this SFSManager sfs, Timer timer) => sfs.SendTimer(RoomSendCommands.SET_PLAYER_TIMER, timer);

    /// <summary>
    /// The item is identified by its location alone; nothing else is set on the MapItem.
    /// </summary>
    public static void CollectItem(this SFSManager sfs, int locationId) =>
        sfs.SendToGameRoom(RoomSendCommands.COLLECT_ITEM, new MapItem { LocationId = locationId }.ToSFS());

    public static void SendMarbleThrow(this SFSManager sfs, double force, double angle, double thrownDistance) =>
        sfs.SendToGameRoom(RoomSendCommands.THROW_MARBLE, new TurnData { Force = force, Angle = angle, ThrownDistance = thrownDistance }.ToSFS());

    public static void SwitchToEvent(this SFSManager sfs, string eventId) =>
        sfs.SendToGameRoom(RoomSendCommands.GO_TO_EVENT, new KeyValues(capacity: 1).PutUtf(RequestKeys.EVENT_ID, eventId));

    /// <summary>Reports whether the player is active. While the player is inactive, messages from the server are ignored.</summary>
    public static void UpdateActiveStatus(this SFSManager sfs, bool isActive)
    {
        // Set before the report is sent, so that on becoming active the client no longer ignores
        // messages by the time the room can answer.
        sfs.isActive = isActive;
        sfs.SendToGameRoom(RoomSendCommands.ACTIVE_STATUS, new KeyValues(capacity: 1).PutBool(RequestKeys.ACTIVE_STATUS, isActive));
    }

    /// <summary>
    /// Unlike UpdateActiveStatus, keeps no local copy of the setting; it only sends the value.
    /// </summary>
    public static void UpdateAutoCompleteStatus(this SFSManager sfs, bool enableAutoComplete) =>
        sfs.SendToGameRoom(RoomSendCommands.AUTO_COMPLETE_STATUS, new KeyValues(capacity: 1).PutBool(RequestKeys.AUTO_COMPLETE_STATUS, enableAutoComplete));

    /// <summary>
    /// Commands without arguments still carry an empty record, not null.
    /// </summary>
    static void Send(this SFSManager sfs, string cmd) => sfs.SendToGameRoom(cmd, new KeyValues());
    static void SendTask(this SFSManager sfs, string cmd, string taskId) =>
        sfs.SendToGameRoom(cmd, new KeyValues(capacity: 1).PutUtf(RequestKeys.TASK_ID, taskId));
    /// <summary>
    /// The id is passed on unchecked, which lets SkipVote send its marker through the same path.
    /// </summary>
    static void SendPlayer(this SFSManager sfs, string cmd, string playerId) =>
        sfs.SendToGameRoom(cmd, new KeyValues(capacity: 1).PutUtf(RequestKeys.PLAYER_ID, playerId));
    /// <summary>
    /// The timer is nested as a record of its own under TIMER, not spread over the top level.
    /// </summary>
    static void SendTimer(this SFSManager sfs, string cmd, Timer timer) =>
        sfs.SendToGameRoom(cmd, new KeyValues(capacity: 1).PutObject(RequestKeys.TIMER, timer.ToSFS()));
}
