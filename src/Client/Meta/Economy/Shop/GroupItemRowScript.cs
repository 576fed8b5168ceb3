namespace Client;

/// <summary>Puts up the buildings of the market street and fills them with their goods.</summary>
public sealed class GroupItemRowScript : Component
{
    /// <summary>One for each kind of goods, in their order.</summary>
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
