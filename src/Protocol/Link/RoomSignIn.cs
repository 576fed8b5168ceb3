namespace Protocol;

/// <summary>What a game and the rooms say while it signs in. Chat and voices have zones of their own.</summary>
public static class RoomSignIn
{
    public const string ZONE = "QuorrelsV2";

    /// <summary>Under it the game shows the key of its server, if that has one.</summary>
    public const string API_KEY = "API_KEY";

    /// <summary>Why a game is refused that must be updated first.</summary>
    public const string OUTDATED = "Update";
}
