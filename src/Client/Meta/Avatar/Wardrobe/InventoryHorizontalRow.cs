namespace Client;

/// <summary>A row of items in a grid.</summary>
public sealed class InventoryHorizontalRow : BaseCellView
{
    [Field] List<InventoryItem> mCells = [];
    [Field] Panel? m_rarityHeader;
    [Field] Label? m_rarityHeaderTxt;

    public IReadOnlyList<InventoryItem> Cells => mCells;

    /// <summary>Fills the cells of the row. Without items, only the empty shelf is visible.</summary>
    public void SetRowData(FilterTypeRowData row, string selectedId, Action<GridItem> tapped)
    {
        if (m_rarityHeader != null)
        {
            m_rarityHeader.Node.Active = row.HeaderType != "";
            m_rarityHeader.ShowRarity(row.Rarity);
            if (m_rarityHeaderTxt != null) m_rarityHeaderTxt.Text = ScriptLocalization.Get(row.HeaderType.ToUpperInvariant());
        }
        for (int i = 0; i < mCells.Count; i++)
        {
            mCells[i].Node.Active = i < row.ItemDetail.Count;
            if (i < row.ItemDetail.Count) mCells[i].SetItemInfo(row.ItemDetail[i], row.ItemDetail[i].Id == selectedId, tapped);
        }
    }
}
