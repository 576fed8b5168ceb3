namespace Tarsel.GameHub;

/// <summary>Checks the network for the game hubs.</summary>
static class GameHubUtils
{
    public static bool IsNetworkConnected() => Device.Network != Network.None;
}
