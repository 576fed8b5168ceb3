namespace Server;

/// <summary>The number of matches that a player must have played before a pack is offered.</summary>
public sealed record OfferFrom(int Matches);
