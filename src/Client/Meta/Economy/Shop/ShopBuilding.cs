namespace Client;

/// <summary>The building for one kind of goods; a shelf is as wide as what it holds.</summary>
public sealed record ShopBuilding
{
    public Template template = null!;
    public float width;

    public float WidthFor(ShopInfoData stall) =>
        stall.Kind == StallKind.Shelf ? OfferScreenStoreRow.ColumnsFor(stall.ItemList.Count) * OfferScreenStoreRow.kColumn + OfferScreenStoreRow.kEdge : width;
}
