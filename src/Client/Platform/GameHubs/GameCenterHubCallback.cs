namespace Tarsel.GameHub;

/// <summary>Receives the results of <see cref="GameCenterGameHub"/>.</summary>
public sealed class GameCenterHubCallback() : PlatformHubCallback(GameHubType.GameCenter);
