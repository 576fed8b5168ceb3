namespace Server;

/// <summary>The item that makes a pack pointless.</summary>
public sealed record OfferUntil(string Unlocked);
