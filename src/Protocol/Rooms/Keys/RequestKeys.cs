namespace Protocol.Rooms;

/// <summary>Keys of the data that clients send with their commands, both to rooms and to the zone. A few messages of rooms use them, too.</summary>
public static class RequestKeys
{
    public const string MAP = "map";
    public const string AUTO_COMPLETE_STATUS = "actsk";
    public const string MODE = "mode";
    public const string TASK_ID = "tid";
    public const string EVENT_ID = "eid";
    public const string TIMER = "tmr";
    public const string CODE = "code";
    public const string ACTION_TYPE = "t";
    public const string PLAYER_ID = "pid";
    public const string ACTION_DATA = "d";
    public const string LEAVE_GAME_REASON = "lrsn";
    public const string ACTOR_ID = "ai";
    public const string MESSAGE = "msg";
    public const string PET_POWER_TIMER = "pwt";
    public const string CUSTOM_DATA = "cdata";
    public const string PET_COOL_TIMER = "pwct";
    public const string LATENCY = "lat";
    public const string PET_POWER_TYPE = "pwtyp";
    public const string ACTIVE_STATUS = "isact";
}
