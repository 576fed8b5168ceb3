namespace Client;

/// <summary>Moments at which the game may show a promotion.</summary>
public enum GameViewState { Splash = 0, Home = 1, GameStats = 4 }
