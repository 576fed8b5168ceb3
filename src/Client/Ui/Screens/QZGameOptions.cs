namespace Client;

/// <summary>Ways to start a game from the menu.</summary>
public enum QZGameOptions { eNone, eHostGame, eQuickPlay, eJoinGame }
