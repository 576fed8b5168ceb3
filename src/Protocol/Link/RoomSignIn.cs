namespace Protocol;

/// <summary>Constants for signing in to the realtime server.</summary>
public static class RoomSignIn
{
    /// <summary>Zone of the rooms. The text chat and the voice chat have zones of their own.</summary>
    public const string ZONE = "QuorrelsV2";

    /// <summary>Name of the login parameter with the API key, which some servers require.</summary>
    public const string API_KEY = "API_KEY";

    /// <summary>Reason with which a server refuses a client that must be updated first.</summary>
    public const string OUTDATED = "Update";
}
