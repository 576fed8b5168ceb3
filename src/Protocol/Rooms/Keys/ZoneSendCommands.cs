namespace Protocol.Rooms;

/// <summary>Commands that clients send to the zone, that is to the server itself rather than to a room.</summary>
public static class ZoneSendCommands
{
    public const string USER_JOIN_ZONE = "Z-JZ";
    public const string HOST_GAME = "Z-HG";
    public const string QUICK_GAME = "Z-QG";
    public const string JOIN_GAME = "Z-JG";
    public const string UPDATE_PROFILE = "Z-UP";
    public const string UPDATE_PLAYERGAME = "Z-UPGD";
    public const string REJOIN_GAME = "Z-RJG";
    public const string UPDATE_HERO = "Z-HD";
}
