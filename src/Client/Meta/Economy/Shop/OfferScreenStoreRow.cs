using VelMora.UI;

namespace Client;

/// <summary>Shop shelf with the packs of one currency in two rows. If the number of packs is odd, a figure fills the gap.</summary>
public sealed class OfferScreenStoreRow : BaseCellView
{
    public const float kColumnWidth = 288, kEdgeWidth = 8;

    const float kRowHeight = 362, kBottomMargin = 10;

    [Field] Image mIcon = null!;
    [Field] Label mTitle = null!;
    [Field] List<StoreRowDetails> m_storeRowTiles = [];
    [Field] Node mRobber = null!;
    [Field] Node mSleeper = null!;

    public static int ColumnsFor(int tiles) => (tiles + 1) / 2;

    /// <summary>Fills the shelf, beginning with the upper row.</summary>
    public void SetRowData(List<StoreTileDetail> items, string currency)
    {
        bool isGold = currency == GameElementCurrencyType.Gold;
        mIcon.Sprite = Content.Get<Sprite>(currency);
        mTitle.Text = ScriptLocalization.Get(isGold ? "GOLD" : "GEMS");
        int columns = ColumnsFor(items.Count);
        for (int i = 0; i < m_storeRowTiles.Count; i++)
        {
            m_storeRowTiles[i].Node.Active = i < items.Count;
            if (i >= items.Count) continue;
            Place(m_storeRowTiles[i].Node, i, columns);
            m_storeRowTiles[i].InitailizeStoreRow(items[i], currency);
        }
        // If the number of packs is odd, a figure stands in the cell after the last one.
        bool isOdd = items.Count % 2 == 1;
        mRobber.Active = isOdd && isGold;
        mSleeper.Active = isOdd && !isGold;
        Place(isGold ? mRobber : mSleeper, items.Count, columns);
    }

    static void Place(Node cell, int index, int columns)
    {
        bool isInUpperRow = index < columns;
        float x = index % columns * kColumnWidth;
        float y = isInUpperRow ? kBottomMargin + kRowHeight : kBottomMargin;
        cell.Rect!.Position = new(x, y);
    }
}
