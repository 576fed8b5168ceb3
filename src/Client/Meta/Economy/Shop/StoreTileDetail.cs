namespace Client;

/// <summary>A tile on a shelf of the shop, with the offer that it belongs to, if any.</summary>
public sealed record StoreTileDetail(CurrencyStoreItem StoreItem, OfferPack? OfferPack = null)
{
    /// <summary>True if the tile isn't a pack for sale, but a way to get gold or gems for free.</summary>
    public bool IsPromoTile => !StoreItem.IsCurrencyItem;
}
