namespace Server;

/// <summary>The item with which a player doesn't need the pack any more.</summary>
public sealed record OfferUntil(string Unlocked);
