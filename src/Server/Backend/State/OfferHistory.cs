namespace Server;

/// <summary>When an offer first reached a player, and how often he took it.</summary>
public sealed class OfferHistory
{
    public long Since { get; init; }
    public int Bought { get; set; }
}
