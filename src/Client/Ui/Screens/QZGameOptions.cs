namespace Client;

/// <summary>How the player chose to play.</summary>
public enum QZGameOptions { eNone, eHostGame, eQuickPlay, eJoinGame }
