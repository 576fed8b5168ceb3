namespace Protocol;

/// <summary>Constants for signing in to the rooms. Text chat and voice chat have zones of their own.</summary>
public static class RoomSignIn
{
    public const string ZONE = "QuorrelsV2";

    /// <summary>Key under which a client sends the API key of its server, if that has one.</summary>
    public const string API_KEY = "API_KEY";

    /// <summary>Reason with which a server refuses a client that must be updated first.</summary>
    public const string OUTDATED = "Update";
}
