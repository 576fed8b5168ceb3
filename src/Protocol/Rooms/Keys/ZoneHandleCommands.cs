namespace Protocol.Rooms;

/// <summary>The zone commands that the server sends.</summary>
public static class ZoneHandleCommands
{
    public const string SIGNIN_SUCCESS = "Z-SS";
    public const string JOINGAME_FAILED = "Z-JF";
    public const string PROFILE_UPDATED = "Z-PU";
    public const string PLAYERGAME_UPDATED = "Z-UPGDR";
}
