/*
 * Holds the rules of a classic room and converts them to and from the key-value record in which
 * they travel. WithSFS and ToSFS must agree on the key and number type of each setting, and Clone
 * relies on both. Game reads received settings into an existing object, while GameSettingOptions
 * reads and changes single settings for editing.
 */
namespace Protocol.Rooms;

/// <summary>Settings of a classic room. Cooldowns, timeouts and <see cref="CopsBackupTime"/> are in milliseconds.</summary>
public sealed class GameSettings
{
    public const string ISDEFAULT = "isdef";
    public const string ISPUBLIC = "ispub";
    public const string MAP = "map";
    public const string MODE = "mode";
    public const string EJECTREVEAL = "ejtrv";
    public const string TASKBARUPDATE = "tbu";
    public const string VOICECHAT = "vc";
    public const string MINPLAYERS = "minp";
    public const string MIN_PLAYERS_FOR_AUTO_START = "mpstrt";
    public const string MAXPLAYERS = "maxp";
    public const string EMERGENCYCALLS = "emgc";
    public const string EMERGENCYCOOLDOWN = "emgt";
    public const string ANONYMOUSVOTES = "anonv";
    public const string DISCUSSIONTIMEOUT = "disct";
    public const string VOTINGTIMEOUT = "votet";
    public const string PLAYERSPEED = "plysp";
    public const string PUMBLEVISION = "pmblv";
    public const string DEVILVISION = "dvlv";
    public const string KILLCOOLDOWN = "killt";
    public const string COMMONTASKS = "cmntk";
    public const string LONGTASKS = "lngtk";
    public const string SHORTTASKS = "shttk";
    public const string NOHIDESPOTS = "nohs";
    public const string HIDECOOLDOWN = "hidet";
    /// <summary>
    /// Belongs to HideEjectCoolDown, although the name speaks of a timer. The value is a duration
    /// in milliseconds like the other cooldowns.
    /// </summary>
    public const string HIDEEJECTTIMER = "hejt";
    public const string MAZE_ENABLED = "mze";
    public const string MAZE_MIN_NEEDED = "mzmn";
    public const string MAZE_COOLDOWN = "mzc";
    public const string HIDE_ROOM_CODE = "hrc";
    public const string LOCK_ROOM = "lkrm";
    public const string COPS_BACKUP_IN = "cbi";
    public const string DEFAULTVOICECHANNEL = "dvc";
    public const string EVENTID = "evid";

    /// <summary>
    /// A mark that travels with the settings. Nothing in this class compares it with the actual
    /// values, so whoever changes a setting must keep it truthful.
    /// </summary>
    public bool IsDefault { get; set; }
    public bool IsPublic { get; set; }
    public GameMap Map { get; set; }
    public GameMode Mode { get; set; }
    public bool EjectReveal { get; set; }
    /// <summary>
    /// Counted from 1, like VoiceChat. 0 means that no value was received, and GameSettingOptions
    /// then reads it as -1.
    /// </summary>
    public TaskbarUpdate TaskBarUpdate { get; set; }
    public VoiceChat VoiceChat { get; set; }
    public int MinPlayers { get; set; }
    public int MinPlayersToAutoStart { get; set; }
    public int MaxPlayers { get; set; }
    public int EmergencyCalls { get; set; }
    /// <summary>
    /// Times are long here and in the record, although GameSettingOptions calculates them as int
    /// when it writes them.
    /// </summary>
    public long EmergencyCoolDown { get; set; }
    public bool AnonymousVotes { get; set; }
    public long DiscussionTimeout { get; set; }
    public long VotingTimeout { get; set; }
    public float PlayerSpeed { get; set; }
    public float PumbleVision { get; set; }
    public float DevilVision { get; set; }
    public long KillCoolDown { get; set; }
    /// <summary>
    /// Has no option in GameSettingOption, unlike long and short tasks, so it can't be edited by
    /// way of GameSettingOptions. The same goes for the map, the mode and the limits on the number
    /// of players.
    /// </summary>
    public int CommonTasks { get; set; }
    public int LongTasks { get; set; }
    public int ShortTasks { get; set; }
    public int NoOfHideSpots { get; set; }
    public long HideCoolDown { get; set; }
    public long HideEjectCoolDown { get; set; }
    public bool MazeEnabled { get; set; }
    public int MinPlayersForMaze { get; set; }
    public long MazeCoolDown { get; set; }
    public bool HideRoomCode { get; set; }
    public bool LockRoom { get; set; }
    public long CopsBackupTime { get; set; }
    public VoiceChannelType DefaultVoiceChannel { get; set; }

    /// <summary>
    /// Not in use and never sent, like <see cref="tutorialDelay"/>. Coin Frenzy reads the settings of the same names in <see cref="GeneralSettings"/>.
    /// </summary>
    public int tutorialRounds { get; set; } = 5;
    public float tutorialDelay { get; set; } = 0.2f;
    /// <summary>
    /// Separate from Game.EventId, which has its own key. Game.IsGameEvent doesn't look at this
    /// one.
    /// </summary>
    public string EventId { get; set; } = "";

    /// <summary>Reads the settings. Missing ones become 0, false or empty, but a missing voice channel becomes the one for all players.</summary>
    public GameSettings WithSFS(KeyValues sfsObj)
    {
        // Each setting is assigned whether or not its key is present, so this replaces the
        // settings and doesn't merge them as Game does with its own keys. A record with nothing
        // but the mode would leave MaxPlayers at 0 and switch all options off.
        IsDefault = sfsObj.GetBool(ISDEFAULT);
        IsPublic = sfsObj.GetBool(ISPUBLIC);
        Map = (GameMap)sfsObj.GetByte(MAP);
        Mode = (GameMode)sfsObj.GetByte(MODE);
        EjectReveal = sfsObj.GetBool(EJECTREVEAL);
        TaskBarUpdate = (TaskbarUpdate)sfsObj.GetByte(TASKBARUPDATE);
        VoiceChat = (VoiceChat)sfsObj.GetByte(VOICECHAT);
        MinPlayers = sfsObj.GetInt(MINPLAYERS);
        MinPlayersToAutoStart = sfsObj.GetInt(MIN_PLAYERS_FOR_AUTO_START);
        MaxPlayers = sfsObj.GetInt(MAXPLAYERS);
        EmergencyCalls = sfsObj.GetInt(EMERGENCYCALLS);
        EmergencyCoolDown = sfsObj.GetLong(EMERGENCYCOOLDOWN);
        AnonymousVotes = sfsObj.GetBool(ANONYMOUSVOTES);
        DiscussionTimeout = sfsObj.GetLong(DISCUSSIONTIMEOUT);
        VotingTimeout = sfsObj.GetLong(VOTINGTIMEOUT);
        PlayerSpeed = sfsObj.GetFloat(PLAYERSPEED);
        PumbleVision = sfsObj.GetFloat(PUMBLEVISION);
        DevilVision = sfsObj.GetFloat(DEVILVISION);
        KillCoolDown = sfsObj.GetLong(KILLCOOLDOWN);
        CommonTasks = sfsObj.GetInt(COMMONTASKS);
        LongTasks = sfsObj.GetInt(LONGTASKS);
        ShortTasks = sfsObj.GetInt(SHORTTASKS);
        NoOfHideSpots = sfsObj.GetInt(NOHIDESPOTS);
        HideCoolDown = sfsObj.GetLong(HIDECOOLDOWN);
        HideEjectCoolDown = sfsObj.GetLong(HIDEEJECTTIMER);
        MazeEnabled = sfsObj.GetBool(MAZE_ENABLED);
        MinPlayersForMaze = sfsObj.GetInt(MAZE_MIN_NEEDED);
        MazeCoolDown = sfsObj.GetLong(MAZE_COOLDOWN);
        HideRoomCode = sfsObj.GetBool(HIDE_ROOM_CODE);
        LockRoom = sfsObj.GetBool(LOCK_ROOM);
        CopsBackupTime = sfsObj.GetLong(COPS_BACKUP_IN);
        // The check for the key is needed because a missing number reads as 0, which couldn't be
        // told from a channel that was really sent as 0. The channel travels as an int here, but
        // as a byte in the list of channels in Game.
        DefaultVoiceChannel = sfsObj.Has(DEFAULTVOICECHANNEL) ? (VoiceChannelType)sfsObj.GetInt(DEFAULTVOICECHANNEL) : VoiceChannelType.ALL;
        EventId = sfsObj.GetText(EVENTID) ?? "";
        return this;
    }

    /// <summary>
    /// Writes all 33 settings, including those that are 0 or false, because the reader resets
    /// whatever is missing. The capacity equals the number of entries and should grow with them.
    /// Map, mode, task bar and voice chat are cut to one byte, so their enum values must stay
    /// within 0 to 255.
    /// </summary>
    public KeyValues ToSFS() => new KeyValues(capacity: 33)
        .PutBool(ISDEFAULT, IsDefault)
        .PutBool(ISPUBLIC, IsPublic)
        .PutByte(MAP, (byte)Map)
        .PutByte(MODE, (byte)Mode)
        .PutBool(EJECTREVEAL, EjectReveal)
        .PutByte(TASKBARUPDATE, (byte)TaskBarUpdate)
        .PutByte(VOICECHAT, (byte)VoiceChat)
        .PutInt(MINPLAYERS, MinPlayers)
        .PutInt(MIN_PLAYERS_FOR_AUTO_START, MinPlayersToAutoStart)
        .PutInt(MAXPLAYERS, MaxPlayers)
        .PutInt(EMERGENCYCALLS, EmergencyCalls)
        .PutLong(EMERGENCYCOOLDOWN, EmergencyCoolDown)
        .PutBool(ANONYMOUSVOTES, AnonymousVotes)
        .PutLong(DISCUSSIONTIMEOUT, DiscussionTimeout)
        .PutLong(VOTINGTIMEOUT, VotingTimeout)
        .PutFloat(PLAYERSPEED, PlayerSpeed)
        .PutFloat(PUMBLEVISION, PumbleVision)
        .PutFloat(DEVILVISION, DevilVision)
        .PutLong(KILLCOOLDOWN, KillCoolDown)
        .PutInt(COMMONTASKS, CommonTasks)
        .PutInt(LONGTASKS, LongTasks)
        .PutInt(SHORTTASKS, ShortTasks)
        .PutInt(NOHIDESPOTS, NoOfHideSpots)
        .PutLong(HIDECOOLDOWN, HideCoolDown)
        .PutLong(HIDEEJECTTIMER, HideEjectCoolDown)
        .PutBool(MAZE_ENABLED, MazeEnabled)
        .PutInt(MAZE_MIN_NEEDED, MinPlayersForMaze)
        .PutLong(MAZE_COOLDOWN, MazeCoolDown)
        .PutBool(HIDE_ROOM_CODE, HideRoomCode)
        .PutBool(LOCK_ROOM, LockRoom)
        .PutLong(COPS_BACKUP_IN, CopsBackupTime)
        .PutInt(DEFAULTVOICECHANNEL, (int)DefaultVoiceChannel)
        .PutUtf(EVENTID, EventId);

    /// <summary>
    /// Copies by writing and reading back, so a new property must be added to both ToSFS and
    /// WithSFS or the copy silently loses it. That already applies to tutorialRounds and
    /// tutorialDelay, which have their initial values 5 and 0.2 in the copy. All settings are
    /// numbers, switches, enums or texts, so changes to the copy don't reach this object.
    /// </summary>
    public GameSettings Clone() => new GameSettings().WithSFS(ToSFS());
}
