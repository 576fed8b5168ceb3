namespace Client;

/// <summary>Deals out the heroes that I may come back as.</summary>
public sealed class SwapStarItemScrollView : Component, IListSource
{
    const float kCellSize = 415, kLargest = 1.12f, kEdge = 42;

    /// <summary>So much of a card may lie outside, and one still sees whom one chooses.</summary>
    const float kHidden = 90, kSlides = 0.25f;
    const int kFew = 2;

    [Field] ScrollList m_scroller = null!;
    [Field] Template m_shopRowPrefab = null!;
    /// <summary>The stage with its curtains, to be seen where few heroes leave room beside them.</summary>
    [Field] Node mWings = null!;

    List<IPlayerHero> mviewData = [];
    float mSize = 1;

    public void LoadScrollView(IEnumerable<IPlayerHero> heroes, string heroName)
    {
        mviewData = FilterSearchScript.GetFilterData(heroes, FilterSearchScript.SwapRarity);
        GameActionManager.StarScreen.SetIndex?.Invoke(mviewData.FindIndex(hero => hero.BaseId == heroName));
        mWings.Active = mviewData.Count <= kFew;
        m_scroller.Source = this;
        ShareOutRoom();
    }

    protected override void OnEnabled() => Screen.Resized += ShareOutRoom;

    protected override void OnDisabled() => Screen.Resized -= ShareOutRoom;

    /// <summary>Few stand larger, in the middle.</summary>
    void ShareOutRoom()
    {
        float room = m_scroller.Rect.Size.X, needed = kCellSize * Math.Max(1, mviewData.Count);
        mSize = Math.Clamp((room - 2 * kEdge) / needed, 1, kLargest);
        m_scroller.Padding = new Edges(MathF.Max(kEdge, (room - needed * mSize) / 2), kEdge, 0, 0);
        m_scroller.Reload(0);
    }

    /// <summary>Whoever presses on half a card wants to see it first.</summary>
    bool SlidesIn(int index)
    {
        float size = kCellSize * mSize, before = m_scroller.Padding.Left + index * size - m_scroller.Offset;
        if (before > -kHidden && before + size < m_scroller.ViewSize + kHidden) return false;
        m_scroller.JumpTo(index, 0.5f, 0.5f, time: kSlides);
        return true;
    }

    public int GetNumberOfCells(ScrollList list) => mviewData.Count;
    public float GetCellViewSize(ScrollList list, int dataIndex) => kCellSize * mSize;

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        var cell = list.GetCell(m_shopRowPrefab);
        cell.Node.GetBelow<SwapStarItemScript>(true)!.SetItemInfo(mviewData[dataIndex], mSize, () => SlidesIn(dataIndex));
        return cell;
    }
}
