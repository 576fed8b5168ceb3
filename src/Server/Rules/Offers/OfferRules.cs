namespace Server;

/// <summary>All packs that are ever on sale; `Endless` is the end of those without one.</summary>
[Table("offers")]
public sealed record OfferRules(long Endless, IReadOnlyList<OfferTurns> Turns, IReadOnlyList<OfferPack> Offers);
