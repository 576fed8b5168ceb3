namespace Server;

/// <summary>Packs that take turns for ever, all for the same number of seconds. Players who have bought the current one or can't use it see the next.</summary>
public sealed record OfferTurns(int Lasts, IReadOnlyList<string> Offers);
