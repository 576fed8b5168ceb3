namespace Tarsel.GameHub;

/// <summary>The account that some devices bring along. Nothing here signs in to it, so it only remembers who once did.</summary>
public sealed class AppleSignInGameHub(AbstractGameHubCallback? callback, double refreshTime) : AbstractGameHub(GameHubType.AppleSignIn, callback, refreshTime)
{
    const string kStored = "apid";

    public override string HubName => "Apple Sign In";

    public static string AppleSignInId
    {
        get => LocalStorage.Instance.GetStringOrDefault(kStored);
        private set => LocalStorage.Instance.SetString(kStored, value);
    }

    public override bool IsUserAuthenticated() => GetLocalUser() is { authenticated: true };
    public override void Authenticate() => ProcessAuthentication(false);

    public override void Logout()
    {
        AppleSignInId = "";
        ProcessLogout(true);
    }
}
