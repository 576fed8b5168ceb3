namespace Server;

/// <summary>How often a player has taken an offer, and when last.</summary>
public sealed class OfferHistory
{
    public int Bought { get; set; }
    public long BoughtAt { get; set; }
}
