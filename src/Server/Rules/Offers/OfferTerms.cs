namespace Server;

/// <summary>When a pack appears and when it goes.</summary>
/// <param name="Lasts">Seconds that it stays once it has appeared; 0 for ever.</param>
/// <param name="Once">It goes when it has been bought.</param>
/// <param name="Task">The task that it can be taken once a round of.</param>
public sealed record OfferTerms(OfferFrom? From, OfferUntil? Until, int Lasts, bool Once, string? Task);
