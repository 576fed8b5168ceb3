namespace Client;

/// <summary>Counts the matches since the game was started: offers wait for a number of them.</summary>
public sealed class OfferPopupManager
{
    public static OfferPopupManager Instance { get; } = new();

    public int MatchCount { get; private set; }
    public int WinCount { get; private set; }
    public bool OfferPurchase { get; set; }

    public void RemoveOfferFromQueue(string id) { }

    public void CheckForWinLost(bool win)
    {
        MatchCount++;
        if (win) WinCount++;
    }
}
