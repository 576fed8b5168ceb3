namespace Server;

/// <summary>Packs that take turns for ever, each for the same number of seconds. If one is useless to a player, they see the next.</summary>
public sealed record OfferTurns(int Lasts, IReadOnlyList<string> Offers);
