/*
 * One item and its quantity, which `OfferPack.Goods` turns into a `Goods`.
 */
namespace Server;

public sealed record OfferReward(string ItemId, int Quantity);
