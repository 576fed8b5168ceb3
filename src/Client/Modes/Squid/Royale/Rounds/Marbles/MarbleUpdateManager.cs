namespace Client;

/// <summary>Shows messages about the results of other duels of marbles.</summary>
public sealed class MarbleUpdateManager : RoundToasts
{
    public void ShowStatus(string winnerPlayerName, string loserPlayerName) => (Add() as MarbleUpdates)?.Initialize(winnerPlayerName, loserPlayerName);
}
