/*
 * Names the fields of server payloads. Some texts, such as "pid", "tid" and "lrsn", are the same
 * in RequestKeys, so those fields are read alike in both directions.
 */
namespace Protocol.Rooms;

/// <summary>Keys of the payloads that the realtime server sends.</summary>
public static class ResponseKeys
{
    public const string ERROR = "err";
    public const string RESET_GAME = "rstg";
    public const string GAME = "game";
    public const string SERVER_TIME = "srvt";
    public const string EVENT_DATA = "evd";
    public const string TIME_OUT = "tmo";
    public const string GAME_ROOM = "grm";
    public const string KILL_REASON = "krsn";
    public const string PLAYER_ID = "pid";
    public const string TIMER_TYPE = "tt";
    public const string VICTIM_ID = "vid";
    public const string ITEM = "itm";
    public const string IS_REPLAY = "rpl";
    public const string BODY_ID = "bid";
    public const string AS_CLAN = "ascln";
    public const string TASK_ID = "tid";
    public const string DOLL_SEQUENCE = "dseq";
    public const string TASK_TYPE = "ttyp";
    /// <summary>
    /// RequestKeys uses "t" for ACTION_TYPE, so what this key means depends on the message that
    /// carries it, and the two constants are not interchangeable.
    /// </summary>
    public const string DOLL_SEQUENCE_TIME = "t";
    public const string LEAVE_GAME_REASON = "lrsn";
    public const string DOLL_SEQUENCE_STATUS = "s";
    public const string PET_POWER = "ispw";
    public const string PET_COOL = "pwc";
    public const string FRIENDS = "frds";
}
