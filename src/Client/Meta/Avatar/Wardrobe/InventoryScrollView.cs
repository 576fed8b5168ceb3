namespace Client;

/// <summary>Shelves full of things, sorted as the filter bar says.</summary>
public sealed class InventoryScrollView : Component, IListSource
{
    const float kNextPops = 0.03f, kPopsFor = 0.1f, kScrollTime = 0.4f, kAskedFor = 0.5f, kAtEnd = 0.99f;

    [Field] ScrollList m_scrollView = null!;

    /// <summary>The shelves for things, for pots of paint and for movements.</summary>
    [Field] GridShelf mThings = null!;
    [Field] GridShelf? mPaints;
    [Field] GridShelf? mClips;

    /// <summary>So many shelves are there in any case, and as many as fill a high window.</summary>
    [Field] int mFewestRows = 3;

    List<FilterTypeRowData> mviewData = [];
    Action<GridItem>? mTapped;
    GridShelf? mShelf;
    double mPopsUntil, mAskedUntil;
    int mPopped;

    /// <summary>The id of the thing in front of the player.</summary>
    public string SelectedItemId { get; private set; } = "";

    /// <summary>The rarity of the uppermost shelf in sight, whenever it changes.</summary>
    public Action<string>? RarityInView { get; set; }

    bool HasRoomBelow => mShelf != null && mviewData.Count < Math.Max(mFewestRows, MathF.Ceiling(m_scrollView.ViewSize / mShelf.Height));

    protected override void OnCreated() => m_scrollView.Changed += _ => TellRarity();

    /// <summary>The window may have grown.</summary>
    protected override void OnFrame()
    {
        if (!HasRoomBelow) return;
        FillUp();
        m_scrollView.Reload(null);
    }

    /// <param name="way">One of the filter's; null keeps the order.</param>
    /// <param name="isNew">Starts at the top, and the things pop up one after the other.</param>
    public void LoadScrollView(IEnumerable<GridItem> items, string? way, string selectedId, bool isNew, Action<GridItem> tapped)
    {
        (SelectedItemId, mTapped) = (selectedId, tapped);
        var list = items.ToList();
        mShelf = (list.Exists(item => item.Paint != null) ? mPaints : list.Exists(item => item is AnimGridItem) ? mClips : null) ?? mThings;
        mviewData = FilterSearchScript.GetFilterData(list, mShelf.InARow, mShelf == mThings ? way : null);
        FillUp();
        if (isNew) (mPopsUntil, mPopped, mAskedUntil) = (Clock.AppNow + kPopsFor, 0, 0);
        if (m_scrollView.Source == null) m_scrollView.Source = this;
        m_scrollView.Reload(isNew ? 0 : null);
        if (isNew) TellRarity(); // a list that was at the top stays there and says nothing
    }

    /// <summary>With empty shelves.</summary>
    void FillUp()
    {
        while (HasRoomBelow) mviewData.Add(new([], "", ""));
    }

    public void Select(string id)
    {
        SelectedItemId = id;
        m_scrollView.RefreshCells();
        for (int i = 0; i < mviewData.Count; i++)
            if (m_scrollView.CellAt(i) is InventoryHorizontalRow row)
                foreach (var cell in row.Cells) cell.UpdateSelection(id);
    }

    /// <summary>Brings that thing into sight.</summary>
    public void ScrollToPartInfo(string id)
    {
        int row = mviewData.FindIndex(data => data.ItemDetail.Exists(item => item.Id == id));
        if (row >= 0 && !IsInSight(row)) m_scrollView.JumpTo(row, 0.5f, 0.5f, time: kScrollTime);
    }

    public int GetFilledRows() => mviewData.Count(row => row.ItemDetail.Count > 0);

    public void ScrollToRairtyGroup(string rarity)
    {
        int row = mviewData.FindIndex(data => data.Rarity == rarity);
        if (row < 0) return;
        mAskedUntil = Clock.AppNow + kAskedFor;
        m_scrollView.JumpTo(row, time: kScrollTime);
    }

    public int GetNumberOfCells(ScrollList list) => mviewData.Count;
    public float GetCellViewSize(ScrollList list, int dataIndex) => mShelf!.Height;

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        var row = (InventoryHorizontalRow)list.GetCell(mShelf!.Row);
        row.SetRowData(mviewData[dataIndex], SelectedItemId, item => mTapped?.Invoke(item));
        if (Clock.AppNow < mPopsUntil)
            foreach (var cell in row.Cells)
                if (cell.Node.Active) cell.PopIn(mPopped++ * kNextPops);
        return row;
    }

    bool IsInSight(int row)
    {
        float top = row * mShelf!.Height - m_scrollView.Offset;
        return top >= 0 && top + mShelf.Height <= m_scrollView.ViewSize;
    }

    void TellRarity()
    {
        // What the player has asked for stays marked while it comes.
        if (mShelf == null || Clock.AppNow < mAskedUntil) return;
        // A shelf counts while more than half of it can be seen; the last ones never reach the top.
        int row = m_scrollView.Factor > kAtEnd ? GetFilledRows() - 1 : (int)((m_scrollView.Offset + mShelf.Height / 2) / mShelf.Height);
        if (mviewData.ElementAtOrDefault(row) is { Rarity: { Length: > 0 } rarity }) RarityInView?.Invoke(rarity);
    }
}
