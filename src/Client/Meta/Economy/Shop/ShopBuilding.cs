namespace Client;

/// <summary>The building for one kind of goods; a shelf is as wide as what it holds.</summary>
public sealed record ShopBuilding
{
    public Template template = null!;
    public float width;

    public float WidthFor(ItemInfoData stall) =>
        stall is ShopInfoData shelf ? OfferScreenStoreRow.ColumnsFor(shelf.ItemList.Count) * OfferScreenStoreRow.kColumn + OfferScreenStoreRow.kEdge : width;
}
