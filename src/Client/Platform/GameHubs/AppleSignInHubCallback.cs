namespace Tarsel.GameHub;

/// <summary>Hears of the account of some devices.</summary>
public sealed class AppleSignInHubCallback() : PlatformHubCallback(GameHubType.AppleSignIn);
