namespace Client;

/// <summary>The local player's role in the lobby.</summary>
public enum LobbyRole { None, JoinedPlayer, Host, Spectator }
