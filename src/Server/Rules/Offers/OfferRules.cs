namespace Server;

/// <summary>All packs that are ever on sale. `Endless` is the end date that clients get for packs that are always on sale, in Unix seconds.</summary>
[Table("offers")]
public sealed record OfferRules(long Endless, IReadOnlyList<OfferTurns> Turns, IReadOnlyList<OfferPack> Offers);
