using System.Numerics;

namespace Engine;

/// <summary>A long list, in which only the visible rows exist.</summary>
public class ScrollList : ScrollView
{
    readonly List<float> mStarts = [];     // where each row begins
    readonly List<float> mSizes = [];
    readonly List<Cell> mCells = [];       // visible cells, in order
    readonly Dictionary<Template, Stack<Cell>> mFree = [];
    IListSource? mSource;
    Edges mPadding;
    float mSpacing;
    bool mMustReload, mWasMoving, mIsFilling;
    Tween? mJump;
    Action? mOnJumpEnd;

    public IListSource? Source
    {
        get => mSource;
        set
        {
            mSource = value;
            mMustReload = value != null;
        }
    }

    public Edges Padding { get => mPadding; set { mPadding = value; UpdateLayout(); } }
    public float Spacing { get => mSpacing; set { mSpacing = value; UpdateLayout(); } }

    /// <summary>Scroll position, from 0 at the start to 1 at the end.</summary>
    public float Factor
    {
        get => HiddenSize > 0 ? Math.Clamp(Offset / HiddenSize, 0, 1) : 0;
        set => Offset = Math.Clamp(value, 0, 1) * HiddenSize;
    }

    /// <summary>Scrolled distance from the start, in canvas units.</summary>
    public float Offset
    {
        get
        {
            if (!Content.IsAlive()) return 0;
            // Corner is the content's lower left corner. At the start of a vertical list, Corner.Y is -Hidden.Y, and scrolling raises it from there.
            return Vertical ? Corner.Y + Hidden.Y : -Corner.X;
        }
        set
        {
            if (!Content.IsAlive() || float.IsNaN(value)) return;
            Scroll(value);
            ShowCells(passAll: true);
        }
    }

    /// <summary>Index of the first visible row; 0 if there is none.</summary>
    public int First => mCells.Count > 0 ? mCells[0].DataIndex : 0;

    /// <summary>Index of the last visible row; -1 if there is none.</summary>
    public int Last => mCells.Count > 0 ? mCells[^1].DataIndex : -1;
    public float ViewSize => Vertical ? Rect.Size.Y : Rect.Size.X;
    public float ContentSize { get; private set; }

    /// <summary>Called with true when the list starts to move, and with false when it comes to rest.</summary>
    public Action<bool>? Scrolling { get; set; }

    /// <summary>How far the list can scroll, in canvas units; 0 for a short list, whose <see cref="ScrollView.Hidden"/> is negative.</summary>
    float HiddenSize => Math.Max(0, ContentSize - ViewSize);

    /// <param name="factor">Scroll position afterwards, from 0 at the beginning to 1 at the end; null to keep the current one.</param>
    public void Reload(float? factor = null)
    {
        bool isShown = Node is { IsActive: true };
        // A hidden list has no size yet, and is filled as soon as it is shown.
        mMustReload = mSource != null && !isShown;
        if (mSource == null || !isShown) return;
        MakeContent();
        var offset = Offset;
        FreeAll();
        mSizes.Clear();
        var count = mSource.GetNumberOfCells(this);
        for (var i = 0; i < count; i++) mSizes.Add(mSource.GetCellViewSize(this, i));
        Measure();
        if (factor is { } share) offset = Math.Clamp(share, 0, 1) * HiddenSize;
        Scroll(offset);
        ShowCells(passAll: false);
    }

    public void RefreshCells()
    {
        foreach (var cell in mCells.ToArray()) cell.Refresh();
    }

    public void Clear()
    {
        FreeAll();
        mSizes.Clear();
        if (!Content.IsAlive()) return;
        Measure();
        Scroll(0);
    }

    /// <summary>Returns a cell that was made from this template. It may be a used one, with its old content.</summary>
    public Cell GetCell(Template pattern)
    {
        MakeContent();
        while (mFree.TryGetValue(pattern, out var free) && free.TryPop(out var used))
        {
            if (!used.IsAlive()) continue;
            used.Node.Active = true;
            return used;
        }
        var node = pattern.Make(Content);
        var cell = node.Get<Cell>() ?? node.Add<Cell>();
        cell.Pattern = pattern;
        return cell;
    }

    public Cell? CellAt(int dataIndex)
    {
        var index = dataIndex - First;
        return index >= 0 && index < mCells.Count ? mCells[index] : null;
    }

    /// <summary>
    /// Scrolls to a row. Shares are from 0 for the start to 1 for the end: the point at <paramref name="cellShare"/> of the row is moved to
    /// <paramref name="viewShare"/> of the visible area.
    /// </summary>
    /// <param name="spacing">True to count half of the gaps around the row as part of it.</param>
    /// <param name="done">Called when the list has arrived, or when the player drags it before that; never if another jump begins first.</param>
    public void JumpTo(
        int dataIndex, float viewShare = 0, float cellShare = 0, bool spacing = true, float time = 0, Ease ease = Ease.InOutSine, Action? done = null)
    {
        mJump?.Stop();
        mOnJumpEnd = null;
        if (mMustReload) Reload();
        if (mSizes.Count == 0)
        {
            Safely.Call(done);
            return;
        }
        var index = Math.Clamp(dataIndex, 0, mSizes.Count - 1);
        float halfGap = spacing ? mSpacing / 2 : 0;
        float rowStart = mStarts[index] - halfGap;
        float rowSize = mSizes[index] + 2 * halfGap;
        float pointInList = rowStart + rowSize * Math.Clamp(cellShare, 0, 1);
        float pointInView = ViewSize * Math.Clamp(viewShare, 0, 1);
        float goal = Math.Clamp(pointInList - pointInView, 0, HiddenSize);
        if (time <= 0)
        {
            Scroll(goal);
            ShowCells(passAll: false);
            Safely.Call(done);
            return;
        }
        mOnJumpEnd = done;
        mJump = Tween.Value(this, Offset, goal, time, value => Offset = value).With(ease).InAppTime().OnEnd(EndJump);
    }

    internal override void SwitchedOn()
    {
        base.SwitchedOn();
        MakeContent();
    }

    protected override void OnDragStart(Pointer p)
    {
        EndJump();
        base.OnDragStart(p);
    }

    private protected override void Advance()
    {
        if (mMustReload) Reload();
        base.Advance();
        if (mSource == null || !Content.IsAlive()) return;
        ShowCells(passAll: true);
        var isMoving = IsMoving || mJump is { IsPlaying: true };
        if (isMoving == mWasMoving) return;
        mWasMoving = isMoving;
        Safely.Call(Scrolling, isMoving);
    }

    void EndJump()
    {
        mJump?.Stop();
        var done = mOnJumpEnd;
        mOnJumpEnd = null;
        Safely.Call(done);
    }

    void MakeContent()
    {
        if (Content.IsAlive()) return;
        Content = new Node("Content", Node);
        var rect = Content.Rect!;
        rect.Pivot = Vertical ? new(0.5f, 1) : new(0, 0.5f);
        rect.AnchorMin = Vertical ? new(0, 1) : Vector2.Zero;
        rect.AnchorMax = Vertical ? Vector2.One : new(0, 1);
        rect.Position = default;
        rect.SizeDelta = default;
    }

    void Measure()
    {
        mStarts.Clear();
        var at = Vertical ? mPadding.Top : mPadding.Left;
        for (var i = 0; i < mSizes.Count; i++)
        {
            mStarts.Add(at);
            float gap = i < mSizes.Count - 1 ? mSpacing : 0;
            at += mSizes[i] + gap;
        }
        ContentSize = at + (Vertical ? mPadding.Bottom : mPadding.Right);
        var rect = Content.Rect!;
        rect.SizeDelta = Vertical ? new(rect.SizeDelta.X, ContentSize) : new(ContentSize, rect.SizeDelta.Y);
    }

    /// <summary>Called when padding or spacing have changed. Places the existing rows again.</summary>
    void UpdateLayout()
    {
        if (mSizes.Count == 0 || !Content.IsAlive()) return;
        Measure();
        foreach (var cell in mCells) Put(cell);
    }

    void Scroll(float offset)
    {
        offset = Math.Clamp(offset, 0, HiddenSize);
        Vector2 corner = Vertical ? new(Corner.X, offset - Hidden.Y) : new(-offset, Corner.Y);
        MoveTo(Within(corner));
    }

    /// <param name="passAll">True to also request rows that were skipped, since some sources learn from them how far the list was scrolled.</param>
    void ShowCells(bool passAll)
    {
        // The source may scroll the list while it fills a cell.
        if (mIsFilling || mSource == null || mSizes.Count == 0) return;
        mIsFilling = true;
        try
        {
            var from = Math.Clamp(Offset, 0, HiddenSize);
            int first = IndexAt(from);
            int last = IndexAt(from + ViewSize);
            bool hadRows = mCells.Count > 0;
            int oldFirst = First;
            int oldLast = Last;
            if (hadRows && first == oldFirst && last == oldLast) return;
            FreeOutside(first, last);
            if (passAll && hadRows) RequestSkipped(oldFirst, oldLast, first, last);
            Fill(first, last);
        }
        finally
        {
            mIsFilling = false;
        }
    }

    /// <summary>Requests the rows between the old and the new visible ones, in the order in which they were passed. They aren't shown.</summary>
    void RequestSkipped(int oldFirst, int oldLast, int first, int last)
    {
        bool isForwards = first > oldLast;
        bool isBackwards = last < oldFirst;
        // Take requests the row from the source, which is all that is needed.
        if (isForwards)
            for (int row = oldLast + 1; row < first; row++) Free(Take(row));
        if (isBackwards)
            for (int row = oldFirst - 1; row > last; row--) Free(Take(row));
    }

    void Fill(int first, int last)
    {
        if (mCells.Count == 0)
        {
            for (var i = first; i <= last; i++) mCells.Add(Take(i));
            return;
        }
        // Each new cell becomes the First or the Last one.
        while (First > first) mCells.Insert(0, Take(First - 1));
        while (Last < last) mCells.Add(Take(Last + 1));
    }

    void FreeOutside(int first, int last)
    {
        for (var i = mCells.Count - 1; i >= 0; i--)
        {
            if (mCells[i].DataIndex >= first && mCells[i].DataIndex <= last) continue;
            Free(mCells[i]);
            mCells.RemoveAt(i);
        }
    }

    Cell Take(int index)
    {
        var cell = mSource!.GetCellView(this, dataIndex: index, cellIndex: index);
        cell.DataIndex = index;
        cell.CellIndex = index;
        cell.InUse = true;
        Put(cell);
        return cell;
    }

    void Free(Cell cell)
    {
        cell.InUse = false;
        if (!cell.IsAlive()) return;
        cell.Node.Active = false;
        if (cell.Pattern == null) return;
        if (!mFree.TryGetValue(cell.Pattern, out var free))
        {
            free = new();
            mFree.Add(cell.Pattern, free);
        }
        free.Push(cell);
    }

    /// <summary>
    /// Releases all cells, the last one first, so that each row gets the same cell again when the list is refilled. The player may be pressing one of them.
    /// </summary>
    void FreeAll()
    {
        for (var i = mCells.Count - 1; i >= 0; i--) Free(mCells[i]);
        mCells.Clear();
    }

    void Put(Cell cell)
    {
        if (!cell.IsAlive() || cell.Node.Rect is not { } rect) return;
        float start = mStarts[cell.DataIndex];
        float size = mSizes[cell.DataIndex];
        // A rectangle's position leads from its anchor to its pivot, which the row's template decides.
        if (Vertical)
        {
            rect.AnchorMin = new(0, 1);
            rect.AnchorMax = new(1, 1);
            rect.SizeDelta = new(-mPadding.Left - mPadding.Right, size);
            rect.Position = new(PositionBetween(mPadding.Left, mPadding.Right, rect.Pivot.X), -start - size * (1 - rect.Pivot.Y));
        }
        else
        {
            rect.AnchorMin = new(0, 0);
            rect.AnchorMax = new(0, 1);
            rect.SizeDelta = new(size, -mPadding.Top - mPadding.Bottom);
            rect.Position = new(start + size * rect.Pivot.X, PositionBetween(mPadding.Bottom, mPadding.Top, rect.Pivot.Y));
        }
    }

    /// <summary>
    /// Distance across the list from anchor to pivot, for a row that fills the space between two paddings: <paramref name="near"/> if the pivot is at the
    /// row's near edge (0), and minus <paramref name="far"/> if it is at the far edge (1).
    /// </summary>
    static float PositionBetween(float near, float far, float pivot) => near - (near + far) * pivot;

    /// <summary>Index of the row at a position. A gap belongs to the row before it.</summary>
    int IndexAt(float place)
    {
        int low = 0;
        int high = mSizes.Count - 1;
        while (low < high)
        {
            var middle = (low + high + 1) / 2;
            if (mStarts[middle] < place) low = middle;
            else high = middle - 1;
        }
        return low;
    }
}
