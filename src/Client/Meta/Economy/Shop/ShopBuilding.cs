namespace Client;

/// <summary>The building for one kind of goods; a shelf is as wide as what it holds.</summary>
public sealed record ShopBuilding
{
    public Template template = null!;
    public float width;

    public float WidthFor(ShopStall stall) =>
        stall.Kind == StallKind.Shelf ? StoreShelf.ColumnsFor(stall.Tiles.Count) * StoreShelf.kColumn + StoreShelf.kEdge : width;
}
