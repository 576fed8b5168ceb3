using Client;

namespace Tarsel.GameHub;

/// <summary>The games account, to which players can sign in with their key on every computer.</summary>
public sealed class GooglePlayGameHub(AbstractGameHubCallback? callback, double refreshTime) : AbstractGameHub(GameHubType.GooglePlay, callback, refreshTime)
{
    public override string HubName => ScriptLocalization.Get("HUB_NAME");

    public override void Init() => ProcessInit(success: true);

    public override void GetFriends() => Platform.LoadFriends(success =>
    {
        if (success && Platform.LocalUser is { } user) GetLocalUser()?.SetFriends(user.friends);
        ProcessGetFriends(success);
    });

    public override void Logout()
    {
        Platform.SignOut();
        ProcessLogout(success: true);
    }
}
