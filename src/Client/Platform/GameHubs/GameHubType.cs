namespace Tarsel.GameHub;

/// <summary>Platforms whose accounts can be linked to a player. They are saved by number.</summary>
public enum GameHubType { None, GameCenter, AppleSignIn, GooglePlay, Facebook }
