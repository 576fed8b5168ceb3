namespace Client;

/// <summary>What a player is doing right now.</summary>
public enum OnlineStatus
{
    Offline = 0,
    Online = 1,
    Lobby = 2,

    /// <summary>In a lobby that is full or locked.</summary>
    LobbyBusy = 3,
    Spectating = 4,
    InGame = 5,
}
