using VelMora.UI;

namespace Client;

/// <summary>The shelf of one currency, two packs high. Its odd niche has a tenant.</summary>
public sealed class OfferScreenStoreRow : BaseCellView
{
    public const float kColumn = 288, kEdge = 8;

    const float kRow = 362, kLowest = 10;

    [Field] Image mIcon = null!;
    [Field] Label mTitle = null!;
    [Field] List<StoreRowDetails> m_storeRowTiles = [];
    [Field] Node mRobber = null!;
    [Field] Node mSleeper = null!;

    public static int ColumnsFor(int tiles) => (tiles + 1) / 2;

    /// <summary>The first half stands above.</summary>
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
        bool isOdd = items.Count % 2 == 1;
        (mRobber.Active, mSleeper.Active) = (isOdd && isGold, isOdd && !isGold);
        Place(isGold ? mRobber : mSleeper, items.Count, columns);
    }

    static void Place(Node niche, int index, int columns) => niche.Rect!.Position = new(index % columns * kColumn, kLowest + (index < columns ? kRow : 0));
}
