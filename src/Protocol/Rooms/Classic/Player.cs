/*
 * Keeps one player's state current from messages that may carry only a few keys. WithSFS applies a
 * message in a fixed order: a reset if requested, then the keys to clear, then the values that
 * came. Each value is offered to MergeFlag, MergeValue and MergeRecord in turn until one takes it,
 * and a property whose key is absent normally keeps its value. The same instance is updated
 * throughout, so holders of a reference see the change. The computed properties answer questions
 * from this state, and IsEliminatedFromLastGame also reads the shared GameData.Current.
 */
using Protocol.Rooms.Classic;
using Task = Protocol.Rooms.Classic.Task;
using Timer = Protocol.Rooms.Classic.Timer;

namespace Protocol.Rooms;

/// <summary>State of a player in a classic room. Messages of the server update it key by key.</summary>
public sealed class Player : IPlayer
{
    /// <summary>
    /// Keys of the messages. A key reaches a property only through a case in MergeFlag, MergeValue
    /// or MergeRecord, so a new one needs both a constant here and a case there.
    /// </summary>
    public const string ID = "pid";
    public const string SHORT_ID = "shid";
    public const string SFS_USER_ID = "suid";
    public const string SFS_PLAYER_ID = "spid";
    public const string SPAWN_AT = "spwn";
    public const string AVATAR = "avtr";
    public const string PLAYER_GAME = "pg";
    public const string POSITION = "pos";
    public const string IS_HOST = "host";
    public const string IS_DEAD = "dead";
    public const string DEAD_REASON = "drsn";
    public const string IS_CAPTURED = "cptd";
    public const string CAPTURED_CELL = "ccll";
    public const string DEAD_AT = "ddpos";
    public const string ROLE = "role";
    public const string TEAM_VOICE_TAG = "tvotg";
    public const string SQUAD_VOICE_TAG = "svotg";
    public const string IN_GAME_STATUS = "igsts";
    public const string LEFT_REASON = "lrsn";
    public const string EMERGENCY_MEETINGS_LEFT = "eml";
    public const string VOTED_FOR = "vtf";
    public const string VOTED_FOR_GAME = "vtfg";
    public const string KILL_ENABLED_AT = "kenat";
    public const string TASKS = "tsks";
    public const string ALL_TASKS_DONE = "atsd";
    public const string TIMERS = "tms";
    public const string CUSTOM_DATA = "cdata";
    public const string IS_AUTO_COMPLETE_TASK = "actsk";
    public const string AUTO_COMPLETE_TASK_ID = "actid";
    public const string ABOUT_TO_BE_DISCONNECTED = "abtdis";
    public const string IN_MAZE_ACTIVATION = "mzact";
    public const string IS_INVINCIBLE = "invin";
    public const string HERO = "hr";
    public const string IS_SPECTATOR = "isspec";
    public const string MAZE_FINISHED_AT = "mzfat";
    public const string TEAM = "team";
    public const string WANTS_TO_REPLAY = "wtr";
    public const string PET_POWER = "ispw";
    public const string IS_NPC = "inpc";
    public const string BATTLE_ROYALE_DATA = "brd";
    /// <summary>
    /// This key and the next carry instructions for WithSFS rather than state: whether to call
    /// Reset, and which keys to pass to Clear.
    /// </summary>
    public const string RESET_INFO = "_rst";
    public const string DEL_KEYS = "_del";

    /// <summary>In votes, takes the place of a player's id if nobody should be ejected or kicked.</summary>
    public const string SKIP = "SKIP";

    /// <summary>Values of <see cref="Team"/> in games for two teams. In the tug of war, red stands on the left and green on the right.</summary>
    public const string RED_TEAM = "1", GREEN_TEAM = "2";

    public string Id { get; set; } = "";
    public string ShortId { get; set; } = "";
    public int SfsUserId { get; set; }
    public int SfsPlayerId { get; set; }
    public int SpawnIndex { get; set; }
    public Avatar? Avatar { get; set; }
    public SFSPlayerGame? PlayerGame { get; set; }
    public Position? Position { get; set; }
    public bool IsHost { get; set; }
    public bool IsDead { get; set; }
    public DeadReason DeadReason { get; set; }
    public bool IsCaptured { get; set; }
    public string CapturedCell { get; set; } = "";
    public Position? DeadAt { get; set; }
    public PlayerRole PlayerRole { get; set; }
    public string TeamVoiceTag { get; set; } = "";
    public string SquadVoiceTag { get; set; } = "";
    public PlayerInGameStatus InGameStatus { get; set; }
    public LeaveGameReason LeftReason { get; set; }
    public int EmergencyMeetingsLeft { get; set; }
    public string VotedFor { get; set; } = "";
    /// <summary>
    /// Null until tasks arrive, or until the player is marked as a spectator, and null again after
    /// Reset. Callers must tell null from an empty list.
    /// </summary>
    public List<Task>? Tasks { get; set; }
    public bool AllTasksDone { get; set; }

    /// <summary>True for the local player. The client sets it; it is never sent.</summary>
    public bool IsMe { get; set; }
    public Dictionary<TimerType, Timer>? Timers { get; set; }
    public PlayerCustomData? PlayerCustomData { get; set; }
    public bool IsAutoCompleteEnabled { get; set; }
    public string AutoCompleteTaskId { get; set; } = "";
    public bool AboutToBeDisconnected { get; set; }
    public bool InMazeActivation { get; set; }
    public bool IsInvincible { get; set; }
    public Hero? Hero { get; set; }
    public bool IsSpectator { get; set; }
    public long MazeFinishedAt { get; set; }
    public string Team { get; set; } = "";
    public bool WantsToReplay { get; set; }
    public bool IsPetPowerActive { get; set; }

    /// <summary>True for a bot in the lobby, which each client moves on its own. During a match the server moves the bots, and this is false.</summary>
    public bool IsBot { get; set; }
    public PlayerBattleRoyaleData? BattleRoyaleData { get; set; }

    public bool IsDevil => PlayerRole == PlayerRole.DEVIL;
    public bool IsPumble => PlayerRole == PlayerRole.PUMBLE;
    public bool IsAlive => !IsDead;
    public IAvatar? PlayerAvatar => Avatar;
    public IPlayerGame? PlayerGameDetails => PlayerGame;
    public HoneycombShape HoneycombShape => BattleRoyaleData?.HoneycombShapeSelected ?? HoneycombShape.NONE;
    /// <summary>
    /// Being a spectator overrides the reported data: the result is false even if the custom data
    /// says otherwise. It is also false while there is no custom data.
    /// </summary>
    public bool IsEliminatedCurrentGame => !IsSpectator && PlayerCustomData is { IsEliminatedCurrentGame: true };
    public bool IsPetDoingTask => !IsSpectator && PlayerCustomData is { IsPetDoingTask: true };

    /// <summary>True if the player was eliminated in an earlier game than the current one.</summary>
    public bool IsEliminatedFromLastGame
    {
        get
        {
            // The answer depends on the current room as well as on this player, so it can change
            // without a message for the player.
            GameData room = GameData.Current;
            // Nobody is eliminated on the island.
            if (room.Mode == GameMode.SQUID_ISLAND || BattleRoyaleData is null) return false;
            // A player who died in the first game yields false while that game is current and true
            // once the next type of game begins. If the room has no game, the right side is null
            // and differs from any type, so each recorded elimination counts as an earlier one.
            return BattleRoyaleData.DeadInGame != SquidGameType.NONE && BattleRoyaleData.DeadInGame != room.Game?.CurrentSquidGame;
        }
    }

    /// <summary>
    /// Null means that there are no timers or none of this type, which differs from a timer with 0
    /// seconds left.
    /// </summary>
    public float? TimeLeftForTimerType(TimerType timerType) => Timers?.GetValueOrDefault(timerType)?.TimeLeftInSec;
    public float? TimeLeftStartForTimerType(TimerType timerType) => Timers?.GetValueOrDefault(timerType)?.TimeLeftStartInSec;

    public Player WithSFS(KeyValues sfsObj)
    {
        // Must come before the loop. A message with both a reset and a new role first sets the
        // role to NONE and then stores the new one; in the reverse order, the new role would be
        // lost.
        if (sfsObj.GetBool(RESET_INFO)) Reset();
        // Also before the loop, so a key that is both listed here and sent ends with the sent
        // value. If "vtf" is listed and also sent as "p2", VotedFor becomes "" and then "p2".
        foreach (string deleted in sfsObj.GetTexts(DEL_KEYS) ?? []) Clear(deleted);
        // Visits the keys that came instead of asking for each known one. A message with only
        // "dead" therefore changes IsDead and leaves the position and the role as they were.
        for (int i = 0; i < sfsObj.Count; i++)
        {
            string key = sfsObj.KeyAt(i);
            // The || stops at the first method that returns true. A case that handles its key must
            // return true, or the key is passed on to the next method.
            bool isMerged = MergeFlag(sfsObj, key) || MergeValue(sfsObj, key);
            if (!isMerged) MergeRecord(sfsObj, key);
        }
        return this;
    }

    /// <summary>Resets most of the data. The server requests this after a match, when it sends a new description of each player.</summary>
    public void Reset()
    {
        // Identity (ids, IsMe, IsBot), voice tags, team, hero, timers, custom data, battle royale
        // data and the spectator, replay and pet power flags are left alone. When adding a
        // property, decide whether it must survive a match, and add it here if not.
        SpawnIndex = 0;
        EmergencyMeetingsLeft = 0;
        MazeFinishedAt = 0;
        Avatar = null;
        PlayerGame = null;
        Position = null;
        DeadAt = null;
        Tasks = null;
        CapturedCell = "";
        VotedFor = "";
        AutoCompleteTaskId = "";
        IsHost = false;
        IsDead = false;
        IsCaptured = false;
        AllTasksDone = false;
        IsAutoCompleteEnabled = false;
        AboutToBeDisconnected = false;
        InMazeActivation = false;
        IsInvincible = false;
        DeadReason = DeadReason.NONE;
        PlayerRole = PlayerRole.NONE;
        InGameStatus = PlayerInGameStatus.NONE;
        LeftReason = LeaveGameReason.NONE;
    }

    /// <summary>
    /// Handles only values that can be absent in normal play, such as a withdrawn vote. Any other
    /// listed key is ignored, so a new deletable key needs a case here.
    /// </summary>
    void Clear(string key)
    {
        switch (key)
        {
            case VOTED_FOR: VotedFor = ""; break;
            case POSITION: Position = null; break;
            case DEAD_AT: DeadAt = null; break;
            case AUTO_COMPLETE_TASK_ID: AutoCompleteTaskId = ""; break;
            case TEAM: Team = ""; break;
        }
    }

    /// <summary>Updates the flag with this key. Returns false if the key belongs to no flag.</summary>
    bool MergeFlag(KeyValues sfsObj, string key)
    {
        // Read before the key is known to be a flag, so GetBool is also called for texts, numbers
        // and records and has to cope with them. The value is used only in the cases below.
        bool value = sfsObj.GetBool(key);
        switch (key)
        {
            case IS_HOST: IsHost = value; return true;
            case IS_DEAD: IsDead = value; return true;
            case IS_CAPTURED: IsCaptured = value; return true;
            case ALL_TASKS_DONE: AllTasksDone = value; return true;
            case IS_AUTO_COMPLETE_TASK: IsAutoCompleteEnabled = value; return true;
            case ABOUT_TO_BE_DISCONNECTED: AboutToBeDisconnected = value; return true;
            case IN_MAZE_ACTIVATION: InMazeActivation = value; return true;
            case IS_INVINCIBLE: IsInvincible = value; return true;
            case WANTS_TO_REPLAY: WantsToReplay = value; return true;
            case PET_POWER: IsPetPowerActive = value; return true;
            case IS_NPC: IsBot = value; return true;
            case IS_SPECTATOR:
                IsSpectator = value;
                // Spectators may be sent no tasks. Their list is then empty instead of null.
                if (value) Tasks ??= [];
                return true;
            default: return false;
        }
    }

    /// <summary>Updates the text or number with this key. Returns false if the key belongs to neither.</summary>
    bool MergeValue(KeyValues sfsObj, string key)
    {
        switch (key)
        {
            case ID: Id = sfsObj.GetText(key) ?? ""; return true;
            case SHORT_ID: ShortId = sfsObj.GetText(key) ?? ""; return true;
            case CAPTURED_CELL: CapturedCell = sfsObj.GetText(key) ?? ""; return true;
            case TEAM_VOICE_TAG: TeamVoiceTag = sfsObj.GetText(key) ?? ""; return true;
            case SQUAD_VOICE_TAG: SquadVoiceTag = sfsObj.GetText(key) ?? ""; return true;
            case VOTED_FOR: VotedFor = sfsObj.GetText(key) ?? ""; return true;
            case AUTO_COMPLETE_TASK_ID: AutoCompleteTaskId = sfsObj.GetText(key) ?? ""; return true;
            case TEAM: Team = sfsObj.GetText(key) ?? ""; return true;
            case SFS_USER_ID: SfsUserId = sfsObj.GetInt(key); return true;
            // Travels as a single byte although the property is an int, unlike the user id above.
            case SFS_PLAYER_ID: SfsPlayerId = sfsObj.GetByte(key); return true;
            case SPAWN_AT: SpawnIndex = sfsObj.GetInt(key); return true;
            case EMERGENCY_MEETINGS_LEFT: EmergencyMeetingsLeft = sfsObj.GetInt(key); return true;
            case MAZE_FINISHED_AT: MazeFinishedAt = sfsObj.GetLong(key); return true;
            // Here and in the next three cases, the cast doesn't check the number: one without a
            // named member is stored as it is.
            case DEAD_REASON: DeadReason = (DeadReason)sfsObj.GetByte(key); return true;
            case ROLE: PlayerRole = (PlayerRole)sfsObj.GetByte(key); return true;
            case IN_GAME_STATUS: InGameStatus = (PlayerInGameStatus)sfsObj.GetByte(key); return true;
            case LEFT_REASON: LeftReason = (LeaveGameReason)sfsObj.GetByte(key); return true;
            default: return false;
        }
    }

    /// <summary>
    /// Last in the chain, so it returns nothing: a key that matches no case here changes no
    /// property.
    /// </summary>
    void MergeRecord(KeyValues sfsObj, string key)
    {
        // Tasks are merged into the existing list, so the list object stays the same. It is
        // created first if needed, even if no task follows.
        if (key == TASKS) Task.Merge(Tasks ??= [], sfsObj.GetObjects(key));
        // Timers, in contrast, are replaced as a whole: one that is missing from the message is
        // gone afterwards.
        if (key == TIMERS) Timers = Timer.Map(sfsObj.GetObjects(key));
        // Lists and unknown keys end here if they hold no single record, which keeps the cases
        // below free of null checks.
        if (sfsObj.GetObject(key) is not { } record) return;
        switch (key)
        {
            // This record and the next five are built anew, so nothing of the previous one
            // remains, and a reference to the old object no longer follows the player.
            case AVATAR: Avatar = new Avatar().WithSFS(record); break;
            case PLAYER_GAME: PlayerGame = new SFSPlayerGame().WithSFS(record); break;
            case POSITION: Position = new Position().WithSFS(record); break;
            case DEAD_AT: DeadAt = new Position().WithSFS(record); break;
            case CUSTOM_DATA: PlayerCustomData = new PlayerCustomData().WithSFS(record); break;
            case HERO: Hero = new Hero(record); break;
            // The only record that may be sent in parts.
            case BATTLE_ROYALE_DATA: (BattleRoyaleData ??= new PlayerBattleRoyaleData()).WithSFS(record); break;
        }
    }
}
