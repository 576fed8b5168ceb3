namespace Server;

/// <summary>What a pack costs in one currency.</summary>
public sealed record OfferPrice(string Currency, string Cost, string ProductId, int Quantity);
