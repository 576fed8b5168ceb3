namespace Server;

/// <summary>How many matches a player needs to see a pack.</summary>
public sealed record OfferFrom(int Matches);
