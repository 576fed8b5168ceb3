namespace Client;

/// <summary>The row of heroes that a knocked-out player can respawn as.</summary>
public sealed class SwapStarItemScrollView : Component, IListSource
{
    const float kCellSize = 415, kMaxScale = 1.12f, kEdgeMargin = 42, kScrollTime = 0.25f;

    /// <summary>Units of a card's width that may be out of view when the player selects it. If more is hidden, a tap only scrolls to the card.</summary>
    const float kMaxHiddenWidth = 90;
    const int kFewHeroes = 2;

    [Field] ScrollList m_scroller = null!;
    [Field] Template m_shopRowPrefab = null!;
    /// <summary>The stage and its curtains, shown if there are at most two cards.</summary>
    [Field] Node mWings = null!;

    List<IPlayerHero> mviewData = [];
    float mScale = 1;

    /// <param name="heroName">Base id of the hero that the screen scrolls to.</param>
    public void LoadScrollView(IEnumerable<IPlayerHero> heroes, string heroName)
    {
        mviewData = FilterSearchScript.GetFilterData(heroes, FilterSearchScript.SwapRarity);
        GameActionManager.StarScreen.SetIndex?.Invoke(mviewData.FindIndex(hero => hero.BaseId == heroName));
        mWings.Active = mviewData.Count <= kFewHeroes;
        m_scroller.Source = this;
        FitCards();
    }

    protected override void OnEnabled() => Screen.Resized += FitCards;

    protected override void OnDisabled() => Screen.Resized -= FitCards;

    /// <summary>Fits the cards to the width of the window. A few cards are enlarged and centred.</summary>
    void FitCards()
    {
        float width = m_scroller.Rect.Size.X;
        float needed = kCellSize * Math.Max(1, mviewData.Count);
        mScale = Math.Clamp((width - 2 * kEdgeMargin) / needed, 1, kMaxScale);
        float centredMargin = (width - needed * mScale) / 2;
        m_scroller.Padding = new Edges(Left: MathF.Max(kEdgeMargin, centredMargin), Right: kEdgeMargin, Top: 0, Bottom: 0);
        m_scroller.Reload(factor: 0);
    }

    /// <summary>Scrolls a card into view when it is tapped. Returns false if enough of it is in view already.</summary>
    bool ScrollIntoView(int index)
    {
        float width = kCellSize * mScale;
        float left = m_scroller.Padding.Left + index * width - m_scroller.Offset;
        bool isInView = left > -kMaxHiddenWidth && left + width < m_scroller.ViewSize + kMaxHiddenWidth;
        if (isInView) return false;
        m_scroller.JumpTo(index, viewShare: 0.5f, cellShare: 0.5f, time: kScrollTime);
        return true;
    }

    public int GetNumberOfCells(ScrollList list) => mviewData.Count;
    public float GetCellViewSize(ScrollList list, int dataIndex) => kCellSize * mScale;

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        var cell = list.GetCell(m_shopRowPrefab);
        cell.Node.GetBelow<SwapStarItemScript>(includeInactive: true)!.SetItemInfo(mviewData[dataIndex], mScale, () => ScrollIntoView(dataIndex));
        return cell;
    }
}
