/*
 * Checks a scrolling list that has cells only for the rows in view. The test class is the list's
 * source itself: it reports mCount rows, gives even rows the height mLargeRow and odd ones
 * kSmallRow, and writes each requested row into mAsked, which shows what was requested, how often
 * and in which order. To change the data, a test sets mCount or mLargeRow and then calls Reload.
 * Presses and drags are posted to InputQueue and take effect in the next App.Advance.
 */
using System.Numerics;

namespace Engine.Tests;

public sealed class ScrollListTests : IDisposable, IListSource
{
    const float kPadding = 20, kSpacing = 10, kSmallRow = 40;

    /// <summary>Average distance from the top of a row to that of the next one.</summary>
    const float kRowDistance = 75;

    readonly TestGame mGame = new();
    readonly ScrollList mList;
    readonly Template mSmall, mLarge;
    readonly List<int> mAsked = [];
    int mCount = 1000;
    /// <summary>
    /// kRowDistance relies on this height: two rows and their gaps take 90 + 10 + 40 + 10 = 150, so
    /// 75 each.
    /// </summary>
    float mLargeRow = 90;

    public ScrollListTests()
    {
        mSmall = new Template(TestGame.Place("small", "wide-top 0 0 0 10"));
        mLarge = new Template(TestGame.Place("large", "wide-top 0 0 0 10"));
        mList = TestGame.Place("list", "center 300 400").Add<ScrollList>();
        mList.Spacing = kSpacing;
        mList.Padding = new() { Top = kPadding };
        mList.Source = this;
        // After this frame, rows 0 to 4 are in view and in mAsked. Row 4 begins at 20 + 2 * 150 =
        // 320, but row 5 only at 420, below the view of 400.
        App.Advance(0.01f);
    }

    public void Dispose() => mGame.Dispose();

    public int GetNumberOfCells(ScrollList list) => mCount;

    public float GetCellViewSize(ScrollList list, int dataIndex) => dataIndex % 2 == 0 ? mLargeRow : kSmallRow;

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        mAsked.Add(dataIndex);
        return list.GetCell(dataIndex % 2 == 0 ? mLarge : mSmall);
    }

    [Fact]
    public void Only_visible_rows_exist_and_they_are_reused()
    {
        float contentSize = mCount * kRowDistance - kSpacing + kPadding;
        Assert.Equal((0, 4, contentSize), (mList.First, mList.Last, mList.ContentSize));
        Assert.Equal(kPadding + mLargeRow + kSpacing, TopOf(1));
        // Each step is shorter than the view, so no row is jumped over and mAsked must hold each
        // row once, in order.
        for (var i = 0; i < 50; i++) mList.Offset += kRowDistance;
        Assert.True(mList.Content.Children.Length < 12);
        Assert.Equal(Enumerable.Range(0, mList.Last + 1), mAsked);
        for (var i = mList.First; i <= mList.Last; i++) Assert.True(mList.CellAt(i)!.Node.IsActive);
    }

    [Fact]
    public void A_press_on_a_row_counts_for_that_row_even_while_the_list_is_refilled()
    {
        int pressed = -1;
        for (int i = mList.First; i <= mList.Last; i++)
        {
            var row = mList.CellAt(i)!;
            // DataIndex is read when the tap comes, not here, so the test notices if Reload gives
            // the pressed cell to another row.
            row.Node.Add<Button>().Tapped += () => pressed = row.DataIndex;
        }
        var middle = mList.CellAt(1)!.Rect.Box.Center;
        InputQueue.Post(new(InputKind.PointerDown, middle));
        App.Advance(0.01f);
        mList.Reload();
        InputQueue.Post(new(InputKind.PointerUp, middle));
        App.Advance(0.01f);
        Assert.Equal(1, pressed);
    }

    [Fact]
    public void Scrolling_requests_each_row_but_a_jump_requests_only_the_rows_at_its_end()
    {
        mAsked.Clear();
        mList.Offset = 100 * kRowDistance;
        // Rows 0 to 4 were visible from the beginning.
        Assert.Equal(Enumerable.Range(5, mList.Last - 4), mAsked);
        mAsked.Clear();
        mList.JumpTo(900);
        // The view begins in the gap above row 900, which belongs to row 899.
        Assert.True(mAsked.Count < 10 && mAsked[0] >= 899);
    }

    [Fact]
    public void A_jump_brings_the_cell_to_the_requested_position()
    {
        var done = false;
        mList.JumpTo(100, viewShare: 0.5f, cellShare: 0.5f, time: 0.2f, done: () => done = true);
        App.Advance(0.4f);
        Assert.True(done);
        var cell = mList.CellAt(100)!;
        // Row 100 is a large one. The Y of its box is the bottom edge, so half the height leads to
        // its middle, which must meet the middle of the list.
        Assert.Equal(mList.Node.WorldPosition.Y, cell.Rect.Box.Y + mLargeRow / 2, 0.5f);
        // An index beyond the last row leads to the end of the list.
        mList.JumpTo(5000, viewShare: 1, cellShare: 1);
        Assert.Equal((999, 1f), (mList.Last, mList.Factor));
    }

    [Fact]
    public void A_jump_ends_when_the_player_drags_the_list()
    {
        var ends = 0;
        mList.Node.Add<Image>(); // Without an image, the list couldn't be touched.
        // The jump takes 9 seconds, so it can't end by itself in the two short frames. The
        // movement has to end it, not the press before.
        mList.JumpTo(100, time: 9, done: () => ends++);
        var middle = mList.Node.WorldPosition;
        InputQueue.Post(new(InputKind.PointerDown, middle));
        App.Advance(0.01f);
        Assert.Equal(0, ends);
        InputQueue.Post(new(InputKind.PointerMoved, middle + new Vector2(0, 50)));
        App.Advance(0.01f);
        Assert.Equal(1, ends);
    }

    [Fact]
    public void Reloading_keeps_the_scroll_position_or_takes_the_given_one()
    {
        mList.Offset = 700;
        mCount = 500;
        mList.Reload();
        // 500 rows still reach far beyond 700, so the position remains valid.
        Assert.Equal(700, mList.Offset);
        mList.Reload(factor: 0);
        Assert.Equal((0, 0f), (mList.First, mList.Offset));
        mLargeRow = 60;
        mList.Reload();
        Assert.Equal(kPadding + mLargeRow + kSpacing, TopOf(1));
        mCount = 0;
        mList.Reload();
        Assert.Null(mList.CellAt(0));
    }

    [Fact]
    public void A_list_that_is_reloaded_while_hidden_is_up_to_date_when_shown()
    {
        mList.Node.Active = false;
        mCount = 2;
        mList.Reload();
        mList.Node.Active = true;
        App.Advance(0.01f);
        Assert.Equal((0, 1), (mList.First, mList.Last));
    }

    [Fact]
    public void Scrolling_allocates_almost_no_memory()
    {
        // The first round lets the list make the cells that it reuses later, so that the second
        // one measures scrolling alone. The limit is 100 bytes for each step.
        for (var i = 0; i < 300; i++) mList.Offset += 25;
        mAsked.Capacity = 10_000; // The test's own list must not grow while memory is measured.
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 300; i++) mList.Offset += 25;
        Assert.True(GC.GetAllocatedBytesForCurrentThread() - before < 300 * 100);
    }

    /// <summary>Distance from the top of the list's content to the top of a row.</summary>
    float TopOf(int row) => -mList.CellAt(row)!.Rect.OffsetMax.Y;
}
