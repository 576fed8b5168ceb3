namespace Tarsel.GameHub;

/// <summary>Receives the results of <see cref="GooglePlayGameHub"/>.</summary>
public sealed class GooglePlayHubCallback() : PlatformHubCallback(GameHubType.GooglePlay);
