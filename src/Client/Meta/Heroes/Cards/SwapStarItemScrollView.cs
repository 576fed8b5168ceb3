namespace Client;

/// <summary>Deals out the heroes that I may come back as.</summary>
public sealed class SwapStarItemScrollView : Component, IListSource
{
    const float kCellSize = 415;

    [Field] ScrollList m_scroller = null!;
    [Field] Template m_shopRowPrefab = null!;

    List<IPlayerHero> mviewData = [];

    public void LoadScrollView(IEnumerable<IPlayerHero> heroes, string heroName)
    {
        mviewData = FilterSearchScript.GetFilterData(heroes, FilterSearchScript.SwapRarity, heroName);
        m_scroller.Source = this;
        m_scroller.Reload(0);
    }

    public int GetNumberOfCells(ScrollList list) => mviewData.Count;
    public float GetCellViewSize(ScrollList list, int dataIndex) => kCellSize;

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        var cell = list.GetCell(m_shopRowPrefab);
        cell.Node.GetBelow<SwapStarItemScript>(true)!.SetItemInfo(mviewData[dataIndex]);
        return cell;
    }
}
