namespace Client;

/// <summary>Template and width of one kind of stall. A shelf is as wide as its contents.</summary>
public sealed record ShopBuilding
{
    public Template template = null!;
    public float width;

    public float WidthFor(ItemInfoData stall) =>
        stall is ShopInfoData shelf ? OfferScreenStoreRow.ColumnsFor(shelf.ItemList.Count) * OfferScreenStoreRow.kColumn + OfferScreenStoreRow.kEdge : width;
}
