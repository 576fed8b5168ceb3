namespace Server;

/// <summary>The item that makes a pack unnecessary: players who have unlocked it are no longer offered the pack.</summary>
public sealed record OfferUntil(string Unlocked);
