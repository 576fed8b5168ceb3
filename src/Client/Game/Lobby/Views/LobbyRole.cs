namespace Client;

/// <summary>What I am in the lobby.</summary>
public enum LobbyRole { None, JoinedPlayer, Host, Spectator }
