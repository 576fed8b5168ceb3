namespace Client;

/// <summary>Creates the stalls of the shop and fills them.</summary>
public sealed class GroupItemRowScript : Component
{
    /// <summary>The building for each <see cref="StallKind"/>, in the order of the enum.</summary>
    [Field] List<ShopBuilding> m_itemTemplate = [];

    public float WidthOf(ItemInfoData item) => BuildingOf(item).WidthFor(item);

    public Cell SetOfferRow(ScrollList list, ItemInfoData item)
    {
        var cell = list.GetCell(BuildingOf(item).template);
        cell.Node.Name = $"Offer_{item.ItemId}";
        if (cell is OfferItemDetail card) card.SetOfferItemDetails(item.ItemId);
        else if (cell is OfferScreenStoreRow shelf && item is ShopInfoData goods) shelf.SetRowData(goods.ItemList, goods.ItemId);
        return cell;
    }

    ShopBuilding BuildingOf(ItemInfoData item) => m_itemTemplate[(int)item.Kind];
}
