/*
 * The rewards in a pack, which `OfferPack.Goods` reads from the first entry of `Contents`.
 */
namespace Server;

public sealed record OfferContents(IReadOnlyList<OfferReward> Rewards);
