namespace Server;

/// <summary>So many of one item of a pack.</summary>
public sealed record OfferReward(string ItemId, int Quantity);
