namespace Server;

/// <summary>When a pack appears, and how often it can be bought. Packs that take turns or contain the season pass have limits of their own.</summary>
/// <param name="Once">True if it can be bought only once.</param>
/// <param name="PerDay">How often it can be bought in one day; 0 for no limit.</param>
/// <param name="Task">Id of a task; the pack can be bought once in each round of that task. Null for other packs.</param>
public sealed record OfferTerms(OfferFrom? From, OfferUntil? Until, bool Once = false, int PerDay = 0, string? Task = null);
