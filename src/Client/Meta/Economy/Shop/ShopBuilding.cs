namespace Client;

/// <summary>Template and width of one kind of stall. A shelf is as wide as its contents.</summary>
public sealed record ShopBuilding
{
    public Template template = null!;
    public float width;

    public float WidthFor(ItemInfoData stall)
    {
        if (stall is not ShopInfoData shelf) return width;
        int columns = OfferScreenStoreRow.ColumnsFor(shelf.ItemList.Count);
        return columns * OfferScreenStoreRow.kColumnWidth + OfferScreenStoreRow.kEdgeWidth;
    }
}
