namespace Tarsel.GameHub;

/// <summary>An account that is built into some devices. It isn't supported, so signing in always fails.</summary>
public sealed class AppleSignInGameHub(AbstractGameHubCallback? callback, double refreshTime) : AbstractGameHub(GameHubType.AppleSignIn, callback, refreshTime)
{
    const string kIdKey = "apid";

    public override string HubName => "Apple Sign In";

    public static string AppleSignInId
    {
        get => LocalStorage.Instance.GetStringOrDefault(kIdKey);
        private set => LocalStorage.Instance.SetString(kIdKey, value);
    }

    public override bool IsUserAuthenticated() => GetLocalUser() is { authenticated: true };
    public override void Authenticate() => ProcessAuthentication(success: false);

    public override void Logout()
    {
        AppleSignInId = "";
        ProcessLogout(success: true);
    }
}
