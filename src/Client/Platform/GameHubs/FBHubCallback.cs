namespace Tarsel.GameHub;

/// <summary>
/// Receives the results of a social network, and then loads the player's image and friends. Not in use, since no social network is connected.
/// </summary>
public sealed class FBHubCallback : AbstractGameHubCallback
{
    static GameHubManager? Hubs => GameHubManager.Instance;

    public override void ProcessAuthentication(bool success)
    {
        Hubs?.TriggerOnSocialLogin(success, GameHubType.Facebook);
        if (success) Hubs?.LoadUserDetails(GameHubType.Facebook, callNetworkConnectionMethod: false);
    }

    public override void ProcessLoadUserDetails(bool success) => Hubs?.LoadUserAvatar(GameHubType.Facebook, callNetworkConnectionMethod: false);

    public override void ProcessLoadUserAvatar(bool success, GameHubUserProfile? user)
    {
        if (success && user == Hubs?.GetGameHub(GameHubType.Facebook)?.GetLocalUser())
            Hubs?.GetFriends(GameHubType.Facebook, callNetworkConnectionMethod: false);
    }

    public override void ProcessLogout(bool success) => Hubs?.TriggerOnSocialLogout(success, GameHubType.Facebook);
}
