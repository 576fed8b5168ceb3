namespace Client;

/// <summary>How far the lobby is on its way to the match.</summary>
public enum LobbyViewState { None, WaitingForPlayer, StartCountdown, Started, RoleReveal }
