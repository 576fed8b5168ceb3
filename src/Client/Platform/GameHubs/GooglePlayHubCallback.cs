namespace Tarsel.GameHub;

/// <summary>Hears of the games account.</summary>
public sealed class GooglePlayHubCallback() : PlatformHubCallback(GameHubType.GooglePlay);
