namespace Client;

/// <summary>One pack on the shelf, with the offer that put it there, if one did.</summary>
public sealed record StoreTileDetail(CurrencyStoreItem StoreItem, OfferPack? OfferPack = null)
{
    /// <summary>Not sold, but a way to get some for nothing.</summary>
    public bool IsPromoTile => !StoreItem.IsCurrencyItem;
}
