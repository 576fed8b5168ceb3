/*
 * Shows the heroes that pass the current filter as rows of cards. LoadScrollView prepares the rows
 * and reloads the list, which gets their number, height and cells from this class.
 */
using Client;

namespace Quorrels.UI.Screens;

/// <summary>List of small hero cards, with three to a row.</summary>
public sealed class HeroScrollView : Component, IListSource
{
    const int kNumberOfTilesInARow = 3, kRowsInView = 2;
    const float kRowHeight = 300;

    [Field] ScrollList m_scroller = null!;
    [Field] Template m_rowPrefab = null!;
    [Field] Node mTrack = null!;

    readonly List<StarRowData> mviewData = [];

    public void LoadScrollView(List<IPlayerHero> heroes)
    {
        mviewData.Clear();
        var sorted = FilterSearchScript.GetFilterData(heroes, GameActionManager.FilterSearchAction.GetCurrentFilter?.Invoke());
        // Seven heroes give rows of 3, 3 and 1.
        mviewData.AddRange(sorted.Chunk(kNumberOfTilesInARow).Select(row => new StarRowData([.. row], section: 0)));
        // The track appears only from the third row on, so from the seventh hero.
        mTrack.Active = mviewData.Count > kRowsInView;
        m_scroller.Source = this;
        m_scroller.Reload(factor: 0);
    }

    public int GetNumberOfCells(ScrollList list) => mviewData.Count;
    public float GetCellViewSize(ScrollList list, int dataIndex) => kRowHeight;

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        var cell = (HeroCardRow)list.GetCell(m_rowPrefab);
        cell.SetRowData(mviewData[dataIndex].ItemDetail);
        return cell;
    }
}
