namespace Server;

/// <summary>The number of matches that a player needs to see a pack.</summary>
public sealed record OfferFrom(int Matches);
