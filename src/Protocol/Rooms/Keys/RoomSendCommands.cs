/*
 * Gives the text code of each command that a player can send to a room. Most begin with "R-", as
 * do the codes in RoomHandleCommands, so the prefix does not tell the direction of a message.
 */
namespace Protocol.Rooms;

/// <summary>The room commands that players send.</summary>
public static class RoomSendCommands
{
    public const string GAME_INIT = "R-IG";
    public const string JOIN_GAME = "R-JG";
    public const string LEAVE_GAME = "R-LG";
    public const string UPDATE_GAME_SETTINGS = "R-GS";
    public const string START_MATCH = "R-SM";
    /// <summary>
    /// The letters are swapped in the room's own message,
    /// RoomHandleCommands.GAME_POSITIONS_UPDATED, which is "R-PU".
    /// </summary>
    public const string UPDATE_POSITION = "R-UP";
    public const string KILL = "R-KL";
    public const string CAPTURE = "R-CP";
    public const string RELEASE = "R-RL";
    public const string REPORT = "R-RBY";
    public const string EMERGENCY_MEETING = "R-CEM";
    public const string VOTE = "R-VT";
    public const string START_TASK = "R-STK";
    public const string COMPLETE_TASK = "R-CTK";
    public const string FAIL_TASK = "R-FTK";
    public const string CHAT = "R-CHT";
    public const string TYPING = "R-TYP";
    public const string UPDATE_CUSTOM_DATA = "R-UCD";
    public const string UPDATE_PLAYER_CUSTOM_DATA = "R-PUCD";
    public const string LATENCY_UPDATE = "R-LU";
    public const string ACTIVE_STATUS = "R-AS";
    public const string AUTO_COMPLETE_STATUS = "R-ACS";
    public const string REFRESH_FULL_STATE = "R-RFS";
    public const string REPLAY = "R-RPY";
    /// <summary>
    /// Same text as RoomHandleCommands.RELAY_ANIMATION, so the code alone does not show whether a
    /// player or the room sent it.
    /// </summary>
    public const string RELAY_ANIMATION = "R-RAN";
    public const string SET_GAME_TIMER = "R-GTS";
    public const string SET_PLAYER_TIMER = "R-PTS";
    public const string JOIN_GAME_AS_PLAYER = "R-JGP";
    public const string LIST_SPECTATORS = "R-LSPC";
    /// <summary>
    /// Begins with "I-" like the player commands in AcsContract, so a filter on "R-" would miss it.
    /// LEAVE_GAME is a separate command.
    /// </summary>
    public const string LEAVE_GAME_MIDWAY = "I-LR";
    public const string UPDATE_PLAYER_BATTLE_ROYALE_DATA = "R-PBRD";
    public const string VOTE_KICK = "R-VKK";
    public const string START_MAZE = "R-MS";
    public const string LEAVE_MAZE = "R-ML";
    public const string COMPLETE_MAZE = "R-MC";
    public const string THROW_MARBLE = "R-TMRB";
    public const string GO_TO_EVENT = "R-GTE";
    public const string COLLECT_ITEM = "R-CTI";
    public const string SET_PET_POWER_TIME = "R-PWT";
    /// <summary>
    /// The other code here with the "I-" prefix. It differs from each code in ActionCommandTypes,
    /// so matching on it does not catch those.
    /// </summary>
    public const string ACTION_COMMAND = "I-QA";
}
