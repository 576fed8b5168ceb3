namespace Server;

/// <summary>When a pack appears and when it goes.</summary>
/// <param name="Once">It goes when it has been bought.</param>
/// <param name="PerDay">So often it can be bought in one day; 0 for no limit.</param>
/// <param name="Task">The task that it can be taken once a round of.</param>
public sealed record OfferTerms(OfferFrom? From, OfferUntil? Until, bool Once = false, int PerDay = 0, string? Task = null);
