namespace Server;

/// <summary>Offers that take turns for ever, each for so many seconds; who has no use for one sees the next.</summary>
public sealed record OfferTurns(int Lasts, IReadOnlyList<string> Offers);
