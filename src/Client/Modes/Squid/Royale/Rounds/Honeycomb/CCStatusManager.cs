using Protocol.Rooms;

namespace Client;

/// <summary>Tells who else is done with his biscuit, and how.</summary>
public sealed class CCStatusManager : RoundToasts
{
    /// <param name="percentComplete">Whoever still carves is no news.</param>
    public void ShowStatus(string PlayerName, int percentComplete, HoneycombShape shape)
    {
        bool isWhole = percentComplete == PlayerCustomData.HONEYCOMB_WHOLE;
        if ((isWhole || percentComplete == PlayerCustomData.HONEYCOMB_CRACKED) && Add() is CCPlayerStatus toast) toast.Initialize(PlayerName, isWhole, shape);
    }
}
