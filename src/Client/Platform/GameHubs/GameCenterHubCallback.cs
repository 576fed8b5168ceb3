namespace Tarsel.GameHub;

/// <summary>Hears of the games service of some devices.</summary>
public sealed class GameCenterHubCallback() : PlatformHubCallback(GameHubType.GameCenter);
