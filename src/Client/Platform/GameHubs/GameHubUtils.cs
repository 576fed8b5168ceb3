namespace Tarsel.GameHub;

/// <summary>What the hubs need to know about the device.</summary>
static class GameHubUtils
{
    public static bool IsNetworkConnected() => Device.Network != Network.None;
}
