using Protocol.Rooms;

namespace Client;

/// <summary>Shows messages about other players who have finished or broken their biscuits.</summary>
public sealed class CCStatusManager : RoundToasts
{
    /// <param name="percentComplete">The other player's progress. Only the values for a whole and a cracked biscuit lead to a message.</param>
    public void ShowStatus(string PlayerName, int percentComplete, HoneycombShape shape)
    {
        if (percentComplete is not (PlayerCustomData.HONEYCOMB_WHOLE or PlayerCustomData.HONEYCOMB_CRACKED)) return;
        bool isWhole = percentComplete == PlayerCustomData.HONEYCOMB_WHOLE;
        if (Add() is CCPlayerStatus toast) toast.Initialize(PlayerName, isWhole, shape);
    }
}
