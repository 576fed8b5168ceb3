namespace Tarsel.GameHub;

/// <summary>What platforms ask of the device.</summary>
static class GameHubUtils
{
    public static bool IsNetworkConnected() => Device.Network != Network.None;
}
