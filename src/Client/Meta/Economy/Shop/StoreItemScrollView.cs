/*
 * Cuts the tiles from ShopStreet into chunks and serves them as the source of a scroll list, which
 * asks back for the number, height and content of its rows. LoadScrollView stores the currency and
 * callback that GetCellView later hands to each row.
 */
using VelMora.UI;

namespace Client;

/// <summary>Shows the packs of one currency in rows that scroll.</summary>
public sealed class StoreItemScrollView : Component, IListSource
{
    const int kNumberOfTilesInARow = 3;
    const float kRowHeight = 378;

    [Field] ScrollList m_scrollView = null!;
    [Field] Template m_settingRowTemplate = null!;

    List<StoreTileDetail[]> mStoreItemsInRowFormat = [];
    Action<string> OnRequireOfTabChangeTo = null!;
    string mCurrency = "";

    public void LoadScrollView(string currency, Action<string> onRequireOfTabChangeTo)
    {
        mCurrency = currency;
        OnRequireOfTabChangeTo = onRequireOfTabChangeTo;
        // Seven tiles give rows of 3, 3 and 1. They are stored before Reload, since the list reads
        // them through this source.
        mStoreItemsInRowFormat = [.. ShopStreet.GetStoreTileDetails(currency).Chunk(kNumberOfTilesInARow)];
        m_scrollView.Source = this;
        m_scrollView.Reload(factor: 0);
    }

    public int GetNumberOfCells(ScrollList list) => mStoreItemsInRowFormat.Count;
    public float GetCellViewSize(ScrollList list, int dataIndex) => kRowHeight;

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        var row = (StoreHorizontalRow)list.GetCell(m_settingRowTemplate);
        row.SetRowData(mStoreItemsInRowFormat[dataIndex], mCurrency, OnRequireOfTabChangeTo);
        return row;
    }
}
