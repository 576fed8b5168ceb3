namespace Client;

/// <summary>Tells how the others' matches of marbles end.</summary>
public sealed class MarbleUpdateManager : RoundToasts
{
    public void ShowStatus(string winnerPlayerName, string loserPlayerName) => (Add() as MarbleUpdates)?.Initialize(winnerPlayerName, loserPlayerName);
}
