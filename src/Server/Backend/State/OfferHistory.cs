/*
 * Keeps two changeable numbers about an offer, both starting at 0.
 */
namespace Server;

public sealed class OfferHistory
{
    public int Bought { get; set; }
    public long BoughtAt { get; set; }
}
