using Protocol.Rooms;

namespace Client;

/// <summary>Tells who else is done with his biscuit, and how.</summary>
public sealed class CCStatusManager : RoundToasts
{
    public const int kWhole = 100, kCracked = -1;

    /// <param name="percentComplete">Whoever still carves is no news.</param>
    public void ShowStatus(string PlayerName, int percentComplete, HoneycombShape shape)
    {
        if (percentComplete is kWhole or kCracked && Add() is CCPlayerStatus toast) toast.Initialize(PlayerName, percentComplete == kWhole, shape);
    }
}
