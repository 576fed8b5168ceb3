namespace Tarsel.GameHub;

/// <summary>Receives the results of <see cref="AppleSignInGameHub"/>.</summary>
public sealed class AppleSignInHubCallback() : PlatformHubCallback(GameHubType.AppleSignIn);
