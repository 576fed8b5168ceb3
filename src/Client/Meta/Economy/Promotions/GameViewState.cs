namespace Client;

/// <summary>The moments at which the game may put something before the player.</summary>
public enum GameViewState { Splash = 0, Home = 1, GameStats = 4 }
