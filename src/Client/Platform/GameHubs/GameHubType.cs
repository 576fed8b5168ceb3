namespace Tarsel.GameHub;

/// <summary>The accounts elsewhere by which a player can be known; kept by number.</summary>
public enum GameHubType { None, GameCenter, AppleSignIn, GooglePlay, Facebook }
