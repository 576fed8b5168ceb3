using QZ_UIScreens;

namespace Client;

/// <summary>The page of the gallery that shows every widget; fills its long list and the titles of boards.</summary>
public sealed class WidgetPage : Component, IListSource
{
    const int kRows = 1000;

    static readonly ItemRarity[] sRarities = [ItemRarity.Common, ItemRarity.Epic, ItemRarity.Legendary, ItemRarity.Iconic];

    [Field] ScrollList mList = null!;
    [Field] Template mRow = null!;
    [Field] List<Panel> mCards = [];
    [Field] LeaderBoardHdrItem mBoardHeader = null!, mEventHeader = null!;

    public int GetNumberOfCells(ScrollList list) => kRows;

    // every tenth row is larger
    public float GetCellViewSize(ScrollList list, int dataIndex) => dataIndex % 10 == 9 ? 120 : 84;

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        var row = (WidgetRow)list.GetCell(mRow);
        row.Show(dataIndex);
        return row;
    }

    protected override void OnEnabled()
    {
        mList.Source = this;
        foreach (var (card, rarity) in mCards.Zip(sRarities)) HeroLook.SetTextureColor(card, rarity);
        mBoardHeader.InitializeHdrRow();
        mEventHeader.InitializeEventHdrRow(true);
    }
}
