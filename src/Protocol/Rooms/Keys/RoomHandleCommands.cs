namespace Protocol.Rooms;

/// <summary>The commands that rooms send to clients. Most of them only come from classic rooms.</summary>
public static class RoomHandleCommands
{
    public const string PLAYER_JOINED = "R-PJ";
    public const string PLAYER_LEFT = "R-PL";
    public const string PLAYER_VOTED = "R-PV";
    public const string PLAYER_PLAYERGAME_UPDATED = "R-PPG";
    public const string PLAYER_AVATAR_UPDATED = "R-PAV";
    public const string PLAYER_WANTS_TO_REPLAY = "R-WTR";
    public const string PLAYER_CHANGING_ROOM = "R-CRM";
    public const string PLAYER_KILLED = "R-KILL";
    public const string PLAYER_CAPTURED = "R-CPT";
    public const string PLAYER_RELEASED = "R-RLD";
    public const string PLAYER_REPORT_BODY = "R-RTB";
    public const string PLAYER_EMERGENCY = "R-EMC";
    public const string PLAYER_MATCH_START_STATS = "R-PMSRT";
    public const string PLAYER_MATCH_END_STATS = "R-PSTS";
    public const string PLAYER_MATCH_MISSION_STATS = "R-PMSTS";
    public const string TASKBAR_UPDATED = "R-TBU";
    public const string TASK_COMPLETED = "R-TC";
    public const string TASK_FAILED = "R-TF";
    public const string SABOTAGE_DONE = "R-SD";
    public const string SABOTAGE_FIXED = "R-SF";

    /// <summary>Sent by every room: the tables with its rules, each as text under the table's name.</summary>
    public const string RULES = "R-RUL";

    /// <summary>
    /// Sent to the members of a party in a public room when a friend joins them there. Contains the code, event, mode and map of the room in which the party
    /// meets again after the match, and the ids of the members in the public room.
    /// </summary>
    public const string FRIENDS = "R-FRD";
    public const string GAME_FULLSTATE = "R-FS";
    public const string GAME_ENTERED = "R-ENT";
    public const string GAME_SETTINGS_UPDATED = "R-GSU";
    public const string GAME_POSITIONS_UPDATED = "R-PU";
    public const string GAME_STATUS_UPDATED = "R-SC";
    public const string CUSTOM_DATA_UPDATED = "R-CDU";
    public const string PLAYER_CUSTOM_DATA_UPDATED = "R-PCDU";
    public const string NEW_CHAT_MESSAGE = "R-NCM";

    /// <summary>Returns a chat message to its author, who has written too much in a short time. Nobody else has received the message.</summary>
    public const string CHAT_TOO_FAST = "R-CTF";
    public const string VOTE_KICK_STARTED = "R-VKS";
    public const string VOTE_KICK_UPDATED = "R-VKU";
    public const string VOTE_KICK_ENDED = "R-VKE";
    public const string EVICT_PLAYER = "R-EP";
    public const string REPLAY_FAILED = "R-RF";
    public const string RELAY_ANIMATION = "R-RAN";
    public const string GAME_TIMER_UPDATE = "R-GTU";
    public const string PLAYER_TIMER_UPDATE = "R-PTU";
    public const string GAME_TIMER_DONE = "R-GTD";
    public const string PLAYER_TIMER_DONE = "R-PTD";
    public const string PLAYER_AUTOCOMPLETE_STATUS_UPDATED = "R-PACU";
    public const string PLAYER_CONNECTED_UPDATED = "R-PCCU";
    public const string PLAYER_INVINCIBILITY_UPDATED = "R-PIVC";
    public const string PLAYER_INMAZEACTIVATION_UPDATED = "R-PMZA";
    public const string MAZE_STATE_UPDATE = "R-MZS";
    public const string SPECTATOR_COUNT_UPDATE = "R-SPCNT";
    public const string PLAYER_MAZE_COMPLETED_EVENT = "R-PMCPLT";
    public const string SPECTATOR_LIST = "R-SPCL";
    public const string BATTLE_ROYALE_DATA = "R-BRD";
    public const string BATTLE_ROYALE_SEED_DATA = "R-BRSD";
    public const string SQUID_ISLAND_DATA_UPDATED = "R-SIDU";
    public const string TEAM_UPDATE = "R-TMUD";
    public const string RESPONCE_PET_POWER_TIME = "R-PWTR";
    public const string EXTRA_PLAYER_RESPONCE = "R-SGF";
}
