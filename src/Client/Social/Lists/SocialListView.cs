using System.Collections;

namespace Client;

/// <summary>A list in sections. News make it load anew, at most twice a second and never under the player's hand.</summary>
public abstract class SocialListView : Component, IListSource
{
    const float kHeader = 53, kMore = 100, kFooter = 10, kVacantRoom = 180, kReloadAfter = 0.5f;

    [Field] protected ScrollList m_scrollView = null!;

    /// <summary>Turns until the list has been fetched for the first time.</summary>
    [Field] Node? mLoader;

    /// <summary>In place of the list when it could not be fetched.</summary>
    [Field] Node? mOffline;

    /// <summary>A short list is filled to the floor with these, one after the other.</summary>
    [Field] List<Template> mRooms = [];

    /// <summary>How much of a room must be in sight for it to be worth it.</summary>
    [Field] float mRoomShows;
    [Template] string mHeaderCell = "SocialListHeader", mMoreCell = "SocialListMore", mEndCell = "SocialListEnd";

    protected List<Data> data = [];
    bool mNeedToReloadTheScroll, mIsScrollMoving;
    Routine? mWaiting;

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
        if (row is VacantRoomData) return Take<Cell>(mRooms[(dataIndex - data.FindIndex(other => other is VacantRoomData)) % mRooms.Count], "[Room]");
        var (pattern, name) = row is HeaderData header ? (mHeaderCell, "[Header] " + header.Header) : (mEndCell, "[Footer]");
        var cell = Take<BaseCellView>(pattern, name);
        cell.SetData(row);
        return cell;
    }

    /// <summary>The cell of what this list is about; null for headers and footers.</summary>
    protected abstract Cell? MakeRow(Data row);

    protected abstract float GetRowHeight(Data row);

    protected virtual float HeaderHeight => kHeader;

    /// <summary>Makes the rows anew from what is known.</summary>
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
        m_scrollView.Reload(shouldResetScrollPos ? 0 : null);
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

    void FetchDataAndLoadTheScroll()
    {
        Stop(mWaiting);
        mWaiting = Node.IsActive ? Run(ReloadWhenStill()) : null;
    }

    IEnumerator ReloadWhenStill()
    {
        yield return Wait.Seconds(kReloadAfter);
        if (mIsScrollMoving || !mNeedToReloadTheScroll) yield break;
        mNeedToReloadTheScroll = false;
        LoadData(false);
    }

    void OnScrollMove(bool scrolling)
    {
        mIsScrollMoving = scrolling;
        if (!scrolling && mNeedToReloadTheScroll) FetchDataAndLoadTheScroll();
    }

    /// <summary>A taller window has room for more of them.</summary>
    void Refill()
    {
        if (mRooms.Count > 0) Reload(false);
    }

    void FillWithRooms()
    {
        data.RemoveAll(row => row is VacantRoomData);
        for (float height = data.Sum(HeightOf); height + mRoomShows < m_scrollView.ViewSize; height += kVacantRoom) data.Add(new VacantRoomData());
    }

    float HeightOf(Data row) => row switch
    {
        HeaderData => HeaderHeight,
        FooterWithBtnRowData => kMore,
        FooterData => kFooter,
        VacantRoomData => kVacantRoom,
        _ => GetRowHeight(row),
    };
}
