/*
 * Serves as the data source of its own scroll list. When enabled, it hands itself to the list,
 * which gets the row count, heights and cells through the IListSource methods. The cards and
 * headers are filled once per enabling, independently of the list.
 */
using QZ_UIScreens;

namespace Client;

/// <summary>Gallery page with widgets, which it fills with sample data.</summary>
public sealed class WidgetPage : Component, IListSource
{
    const int kRows = 1000;
    const float kRowHeight = 84, kLargeRowHeight = 120;

    static readonly ItemRarity[] sRarities = [ItemRarity.Common, ItemRarity.Epic, ItemRarity.Legendary, ItemRarity.Iconic];

    [Field] ScrollList mList = null!;
    [Field] Template mRow = null!;
    [Field] List<Panel> mCards = [];
    [Field] LeaderBoardHdrItem mBoardHeader = null!, mEventHeader = null!;

    public int GetNumberOfCells(ScrollList list) => kRows;

    /// <summary>
    /// Must follow the same rule as GetCellView, or a row's text and height would disagree. Index 9
    /// gives 9 % 10 == 9, so the row numbered 10 is 120 high.
    /// </summary>
    public float GetCellViewSize(ScrollList list, int dataIndex) => IsLarge(dataIndex) ? kLargeRowHeight : kRowHeight;

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        var row = (WidgetRow)list.GetCell(mRow);
        row.Show(dataIndex, IsLarge(dataIndex));
        return row;
    }

    // Every tenth row is larger.
    static bool IsLarge(int row) => row % 10 == 9;

    protected override void OnEnabled()
    {
        mList.Source = this;
        // Zip stops at the shorter sequence, so a fifth card would get no colour.
        foreach (var (card, rarity) in mCards.Zip(sRarities)) HeroLook.SetTextureColor(card, rarity);
        mBoardHeader.InitializeHdrRow();
        mEventHeader.InitializeEventHdrRow(shouldWinRow: true);
    }
}
