namespace Server;

/// <summary>All packs that are ever on sale. `Endless` is the end date for those that have none.</summary>
[Table("offers")]
public sealed record OfferRules(long Endless, IReadOnlyList<OfferTurns> Turns, IReadOnlyList<OfferPack> Offers);
