using Client;

namespace Tarsel.GameHub;

/// <summary>Base class for callbacks that report to the game when a player has signed in to a platform or out of it.</summary>
public abstract class PlatformHubCallback(GameHubType type) : AbstractGameHubCallback
{
    static GameHubManager? Hubs => GameHubManager.Instance;

    /// <summary>Signs in to the platform if the player is logged in, whether the hub could be initialised or not.</summary>
    public override void ProcessInit(bool success)
    {
        // The player hasn't asked for this, so a lost connection isn't reported (callNetworkConnectionMethod).
        if (GameHubUtils.IsNetworkConnected() && VLSDKManager.IsPlayerLoggedIn)
            Hubs?.Authenticate(Hubs.GetPlatformSpecificGameHubType(), callNetworkConnectionMethod: false);
    }

    public override void ProcessAuthentication(bool success)
    {
        Hubs?.TriggerOnSocialLogin(success, type);
        if (success) Hubs?.LoadUserDetails(type, callNetworkConnectionMethod: false);
    }

    public override void ProcessLogout(bool success) => Hubs?.TriggerOnSocialLogout(success, type);
}
