using Protocol.Rooms;

namespace Client;

/// <summary>Shows messages about other players who have finished or broken their biscuits.</summary>
public sealed class CCStatusManager : RoundToasts
{
    /// <param name="percentComplete">The progress that the other player's client has sent. Only the values for a whole or a cracked biscuit lead to a
    /// message.</param>
    public void ShowStatus(string PlayerName, int percentComplete, HoneycombShape shape)
    {
        bool isWhole = percentComplete == PlayerCustomData.HONEYCOMB_WHOLE;
        if ((isWhole || percentComplete == PlayerCustomData.HONEYCOMB_CRACKED) && Add() is CCPlayerStatus toast) toast.Initialize(PlayerName, isWhole, shape);
    }
}
