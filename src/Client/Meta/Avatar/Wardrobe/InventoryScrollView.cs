namespace Client;

/// <summary>A scrolling grid of items, which can be sorted and grouped.</summary>
public sealed class InventoryScrollView : Component, IListSource
{
    const float kPopInterval = 0.03f, kPopWindow = 0.1f, kScrollTime = 0.4f, kHighlightTime = 0.5f, kAtEnd = 0.99f;

    [Field] ScrollList m_scrollView = null!;

    /// <summary>The type of row for items. Colours have their own type, <see cref="mPaints"/>, and so do animations, <see cref="mClips"/>.</summary>
    [Field] GridShelf mThings = null!;
    [Field] GridShelf? mPaints;
    [Field] GridShelf? mClips;

    /// <summary>The list has at least this many rows, and more if the window has room for them. The last rows may be empty.</summary>
    [Field] int mFewestRows = 3;

    List<FilterTypeRowData> mviewData = [];
    Action<GridItem>? mTapped;
    GridShelf? mShelf;
    double mPopsUntil, mHighlightUntil;
    int mPoppedCells;

    public string SelectedItemId { get; private set; } = "";

    /// <summary>Called with the rarity that is in view, so that its button can be highlighted.</summary>
    public Action<string>? RarityInView { get; set; }

    bool HasRoomBelow => mShelf != null && mviewData.Count < Math.Max(mFewestRows, MathF.Ceiling(m_scrollView.ViewSize / mShelf.Height));

    protected override void OnCreated() => m_scrollView.Changed += _ => ReportRarity();

    /// <summary>Adds empty rows if the window has grown.</summary>
    protected override void OnFrame()
    {
        if (!HasRoomBelow) return;
        FillUp();
        m_scrollView.Reload();
    }

    /// <param name="sortBy">How to sort, as defined by <see cref="FilterSearchScript"/>; null keeps the order.</param>
    /// <param name="isNew">Whether to start at the top and let the items pop up one after the other.</param>
    public void LoadScrollView(IEnumerable<GridItem> items, string? sortBy, string selectedId, bool isNew, Action<GridItem> tapped)
    {
        SelectedItemId = selectedId;
        mTapped = tapped;
        var list = items.ToList();
        mShelf = ShelfFor(list);
        // Colours and animations keep their order.
        mviewData = FilterSearchScript.GetFilterData(list, mShelf.InARow, mShelf == mThings ? sortBy : null);
        FillUp();
        if (isNew)
        {
            mPopsUntil = Clock.AppNow + kPopWindow;
            mPoppedCells = 0;
            mHighlightUntil = 0;
        }
        if (m_scrollView.Source == null) m_scrollView.Source = this;
        m_scrollView.Reload(factor: isNew ? 0 : null); // Null keeps the position.
        if (isNew) ReportRarity(); // A list that is at the top already doesn't report that it has scrolled.
    }

    GridShelf ShelfFor(List<GridItem> items)
    {
        if (items.Exists(item => item.Paint != null)) return mPaints ?? mThings;
        if (items.Exists(item => item is AnimGridItem)) return mClips ?? mThings;
        return mThings;
    }

    /// <summary>Adds empty rows until the window is full.</summary>
    void FillUp()
    {
        while (HasRoomBelow) mviewData.Add(new(ItemDetail: [], HeaderType: "", Rarity: ""));
    }

    public void Select(string id)
    {
        SelectedItemId = id;
        for (int i = 0; i < mviewData.Count; i++)
            if (m_scrollView.CellAt(i) is InventoryHorizontalRow row)
                foreach (var cell in row.Cells) cell.UpdateSelection(id);
    }

    /// <summary>Scrolls to an item, unless it is in view already.</summary>
    public void ScrollToPartInfo(string id)
    {
        int row = mviewData.FindIndex(data => data.ItemDetail.Exists(item => item.Id == id));
        if (row >= 0 && !IsInSight(row)) m_scrollView.JumpTo(row, viewShare: 0.5f, cellShare: 0.5f, time: kScrollTime);
    }

    public int GetFilledRows() => mviewData.Count(row => row.ItemDetail.Count > 0);

    public void ScrollToRairtyGroup(string rarity)
    {
        int row = mviewData.FindIndex(data => data.Rarity == rarity);
        if (row < 0) return;
        mHighlightUntil = Clock.AppNow + kHighlightTime;
        m_scrollView.JumpTo(row, time: kScrollTime);
    }

    public int GetNumberOfCells(ScrollList list) => mviewData.Count;
    public float GetCellViewSize(ScrollList list, int dataIndex) => mShelf!.Height;

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        var row = (InventoryHorizontalRow)list.GetCell(mShelf!.Row);
        row.SetRowData(mviewData[dataIndex], SelectedItemId, item => mTapped?.Invoke(item));
        // The cells of a new list pop up, but not those that the player scrolls into view later.
        if (Clock.AppNow < mPopsUntil)
            foreach (var cell in row.Cells.Where(cell => cell.Node.Active))
            {
                cell.PopIn(mPoppedCells * kPopInterval);
                mPoppedCells++;
            }
        return row;
    }

    bool IsInSight(int row)
    {
        float top = row * mShelf!.Height - m_scrollView.Offset;
        return top >= 0 && top + mShelf.Height <= m_scrollView.ViewSize;
    }

    void ReportRarity()
    {
        // While the list scrolls to the rarity that the player has chosen, this rarity stays highlighted.
        if (mShelf == null || Clock.AppNow < mHighlightUntil) return;
        // The top row counts if at least half of it is visible. At the end of the list the last row counts, since it can't reach the top.
        bool isAtEnd = m_scrollView.Factor > kAtEnd;
        int topRow = (int)((m_scrollView.Offset + mShelf.Height / 2) / mShelf.Height);
        int row = isAtEnd ? GetFilledRows() - 1 : topRow;
        if (mviewData.ElementAtOrDefault(row) is { Rarity: { Length: > 0 } rarity }) RarityInView?.Invoke(rarity);
    }
}
