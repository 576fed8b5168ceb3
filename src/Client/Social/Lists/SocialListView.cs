using System.Collections;

namespace Client;

/// <summary>Base class for lists in sections. <see cref="ReloadSoon"/> reloads the list after a short delay, but not while the player is scrolling.</summary>
public abstract class SocialListView : Component, IListSource
{
    const float kHeaderHeight = 53, kMoreHeight = 100, kFooterHeight = 10,
        kVacantRoomHeight = 180, kReloadDelay = 0.5f;

    [Field] protected ScrollList m_scrollView = null!;

    /// <summary>Shown while the list is being fetched and is still empty.</summary>
    [Field] Node? mLoader;

    /// <summary>Shown if the list couldn't be fetched.</summary>
    [Field] Node? mOffline;

    /// <summary>Decorations that fill the space below a short list, such as empty rooms. They are used in turn.</summary>
    [Field] List<Template> mRooms = [];

    /// <summary>Decorations are added while the free height below the list is greater than this, in canvas units.</summary>
    [Field] float mRoomShows;
    [Template] string mHeaderCell = "SocialListHeader", mMoreCell = "SocialListMore", mEndCell = "SocialListEnd";

    protected List<Data> data = [];
    bool mNeedToReloadTheScroll, mIsScrollMoving;
    Routine? mReloading;

    protected override void OnCreated()
    {
        m_scrollView.Source = this;
        m_scrollView.Scrolling = OnScrollMove;
        Screen.Resized += Refill;
    }

    protected override void OnDestroyed() => Screen.Resized -= Refill;

    protected override void OnDisabled() => mNeedToReloadTheScroll = false;

    public int GetNumberOfCells(ScrollList list) => data.Count;

    public float GetCellViewSize(ScrollList list, int dataIndex) => HeightOf(data[dataIndex]);

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        Data row = data[dataIndex];
        if (MakeRow(row) is { } made) return made;
        if (row is FooterWithBtnRowData more)
        {
            var button = Take<CellViewFooterWithBtn>(mMoreCell, "[More]");
            button.SetData(more, OnSeeMoreRowClicked);
            return button;
        }
        if (row is VacantRoomData)
        {
            int firstRoom = data.FindIndex(other => other is VacantRoomData);
            return Take<Cell>(mRooms[(dataIndex - firstRoom) % mRooms.Count], "[Room]");
        }
        BaseCellView cell;
        if (row is HeaderData header) cell = Take<BaseCellView>(mHeaderCell, "[Header] " + header.Header);
        else cell = Take<BaseCellView>(mEndCell, "[Footer]");
        cell.SetData(row);
        return cell;
    }

    /// <summary>Creates the cell for an entry of the list; null for other rows, such as headers and footers.</summary>
    protected abstract Cell? MakeRow(Data row);

    protected abstract float GetRowHeight(Data row);

    protected virtual float HeaderHeight => kHeaderHeight;

    /// <summary>Fills <see cref="data"/> with the current rows, without a request to the server, and reloads the list.</summary>
    protected abstract void LoadData(bool shouldResetScrollPos);

    protected virtual void OnSeeMoreRowClicked() { }

    protected T Take<T>(string pattern, string name) where T : Cell => Take<T>(Content.Get<Template>(pattern)!, name);

    T Take<T>(Template pattern, string name) where T : Cell
    {
        var cell = (T)m_scrollView.GetCell(pattern);
        cell.Node.Name = name;
        return cell;
    }

    protected void Reload(bool shouldResetScrollPos)
    {
        if (mRooms.Count > 0) FillWithRooms();
        m_scrollView.Reload(factor: shouldResetScrollPos ? 0 : null); // Null keeps the position.
    }

    protected void ShowState(bool isLoading, bool hasFailed = false)
    {
        mLoader?.Active = isLoading;
        mOffline?.Active = hasFailed;
    }

    protected void ReloadSoon()
    {
        mNeedToReloadTheScroll = true;
        FetchDataAndLoadTheScroll();
    }

    /// <summary>Reloads the list after a short delay. Fetches nothing from the server.</summary>
    void FetchDataAndLoadTheScroll()
    {
        Stop(mReloading);
        mReloading = Node.IsActive ? Run(ReloadWhenStill()) : null;
    }

    IEnumerator ReloadWhenStill()
    {
        yield return Wait.Seconds(kReloadDelay);
        if (mIsScrollMoving || !mNeedToReloadTheScroll) yield break;
        mNeedToReloadTheScroll = false;
        LoadData(shouldResetScrollPos: false);
    }

    void OnScrollMove(bool scrolling)
    {
        mIsScrollMoving = scrolling;
        if (!scrolling && mNeedToReloadTheScroll) FetchDataAndLoadTheScroll();
    }

    /// <summary>Adapts the number of decorations to the size of the window.</summary>
    void Refill()
    {
        if (mRooms.Count > 0) Reload(shouldResetScrollPos: false);
    }

    void FillWithRooms()
    {
        data.RemoveAll(row => row is VacantRoomData);
        float height = data.Sum(HeightOf);
        while (height + mRoomShows < m_scrollView.ViewSize)
        {
            data.Add(new VacantRoomData());
            height += kVacantRoomHeight;
        }
    }

    float HeightOf(Data row) => row switch
    {
        HeaderData => HeaderHeight,
        FooterWithBtnRowData => kMoreHeight,
        FooterData => kFooterHeight,
        VacantRoomData => kVacantRoomHeight,
        _ => GetRowHeight(row),
    };
}
