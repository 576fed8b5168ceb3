/*
 * Checks how rectangles given as text, and the layouts that arrange child nodes, turn into
 * positions and sizes. The constructor makes a parent of 400 by 200 in a new game. The tests with
 * nodes place children through Make and read boxes or sizes directly after a change, with no frame
 * in between. Y grows upwards, and expected corners are measured from the parent's lower left
 * corner. The last test needs no child nodes: it compares the canvas with windows of different
 * shapes.
 */
using System.Numerics;

namespace Engine.Tests;

public sealed class RectTests : IDisposable
{
    readonly TestGame mGame = new();
    readonly Node mParent;

    public RectTests()
    {
        mParent = Make("center 400 200", parent: null);
    }

    public void Dispose() => mGame.Dispose();

    /// <summary>
    /// In "top 0 -40 100 50", the top edge of the box lies 40 below the parent's, so y is 200 - 40
    /// - 50 = 110. "tall-right 10 20 -5 50" leaves 200 - 10 - 20 = 170 for the height and puts the
    /// right edge at 395, so x is 345.
    /// </summary>
    [Theory]
    [InlineData("center 100 50", 150, 75, 100, 50)]
    [InlineData("top 0 -40 100 50", 150, 110, 100, 50)]
    [InlineData("bottom-right 100 50", 300, 0, 100, 50)]
    [InlineData("stretch", 0, 0, 400, 200)]
    [InlineData("stretch 10 20 30 40", 10, 40, 370, 130)] // distances from the left, right, top and bottom edge
    [InlineData("wide-top 40 60 -30 90", 40, 80, 300, 90)] // distances from the left and right edge, then y and height
    [InlineData("tall-right 10 20 -5 50", 345, 20, 50, 170)] // distances from the top and bottom edge, then x and width
    [InlineData("80 60", 160, 70, 80, 60)]
    public void A_rectangle_is_placed_as_its_text_says(string text, float x, float y, float width, float height)
    {
        var box = Make(text, mParent).Rect!.Box;
        var parentBox = mParent.Rect!.Box;
        Assert.Equal(new Box(x, y, width, height), box with { X = box.X - parentBox.X, Y = box.Y - parentBox.Y });
    }

    [Theory]
    [InlineData("")]
    [InlineData("middle 10 10")]
    [InlineData("wide-top 1 2 3")]
    [InlineData("1 2 3 4")]
    [InlineData("center 10 wide")]
    public void An_invalid_text_is_not_read_as_a_rectangle(string text) => Assert.Null(Rect.Parse(text));

    [Fact]
    public void A_stretched_child_takes_the_size_of_a_new_parent()
    {
        var frame = Make("stretch -5 -5 -5 -5", mParent);
        Assert.Equal(new(410, 210), frame.Rect!.Size);
        frame.SetParent(Make("center 80 60", parent: null));
        Assert.Equal(new(90, 70), frame.Rect.Size);
    }

    [Fact]
    public void A_stretched_child_and_its_layout_follow_the_parent_at_once()
    {
        var row = Make("stretch 0 0 0 0", mParent);
        row.Add<RowLayout>().Align = Align.Right;
        var child = Make("50 50", row);
        Assert.Equal(400 / 2 - 25, child.Position.X); // from the middle of the row
        // Setting the size has to stretch the row and move its child before it returns, since no
        // frame passes before the next check.
        mParent.Rect!.Size = new(1000, 200);
        Assert.Equal(1000 / 2 - 25, child.Position.X);
    }

    [Fact]
    public void A_row_places_active_children_by_index_and_leaves_them_when_switched_off()
    {
        var layout = mParent.Add<RowLayout>();
        layout.Padding = new() { Left = 10 };
        layout.Spacing = new(5, 0);
        var a = Make("50 50", mParent);
        var b = Make("60 50", mParent);
        var c = Make("70 50", mParent);
        // The padding gives 10, then 10 + 50 + 5 = 65 and 65 + 60 + 5 = 130. Once b is inactive
        // and c comes first, a follows at 10 + 70 + 5 = 85.
        Assert.Equal([10, 65, 130], new[] { a, b, c }.Select(LeftOf));
        b.Active = false;
        c.Index = 0;
        Assert.Equal([85, 10], new[] { a, c }.Select(LeftOf));
        // With the layout off, neither b's return nor a's move leads to a new arrangement, so a
        // stays where it is put: 85 + 7 = 92.
        layout.Enabled = false;
        b.Active = true;
        a.Position += new Vector2(7, 0);
        Assert.Equal(92, LeftOf(a));
    }

    [Fact]
    public void A_filling_row_shares_the_free_width_between_its_children_and_takes_it_back()
    {
        mParent.Add<RowLayout>().Fill = true;
        var a = Make("100 50", mParent);
        var b = Make("200 50", mParent);
        // Both children get the same share of the free width: (400 - 300) / 2 = 50 at first, then
        // (320 - 300) / 2 = 10.
        Assert.Equal((150, 250), (a.Rect!.Size.X, b.Rect!.Size.X));
        mParent.Rect!.Size = new(320, 200);
        Assert.Equal((110, 210), (a.Rect!.Size.X, b.Rect!.Size.X));
    }

    [Theory]
    [InlineData(Align.TopLeft, 0, false, "0,150 100,150 200,150")] // as many columns as fit
    [InlineData(Align.TopLeft, 2, false, "0,150 100,150 0,100")]
    [InlineData(Align.BottomRight, 2, true, "300,0 300,50 200,0")]
    public void A_grid_begins_in_the_corner_of_its_alignment(Align align, int columns, bool downFirst, string corners)
    {
        var grid = mParent.Add<GridLayout>();
        grid.CellSize = new(100, 50);
        grid.Align = align;
        grid.Columns = columns;
        grid.DownFirst = downFirst;
        // ToArray makes all three nodes now. Without it, the lazy query would make each node only
        // when its corner is read, before the later ones exist.
        var cells = Enumerable.Range(0, 3).Select(_ => Make("10 10", mParent).Rect!).ToArray();
        var parentBox = mParent.Rect!.Box;
        Assert.Equal(corners, string.Join(" ", cells.Select(cell => $"{cell.Box.X - parentBox.X},{cell.Box.Y - parentBox.Y}")));
    }

    [Fact]
    public void The_height_of_a_node_can_fit_the_content_of_its_layout()
    {
        mParent.Add<ColumnLayout>().Padding = new() { Top = 10, Bottom = 20 };
        mParent.Add<LayoutItem>().FitHeight = true;
        Make("100 50", mParent);
        Assert.Equal(80, mParent.Rect!.Size.Y);
        Make("100 70", mParent);
        Assert.Equal(150, mParent.Rect!.Size.Y);
    }

    /// <summary>
    /// Windows narrower than 16:9 keep the canvas width of 1920 and get more height, while wider
    /// ones keep the height of 1080. At the limits, this gives 1080 * 12 / 5 = 2592 and 1920 * 4 /
    /// 5 = 1536.
    /// </summary>
    [Theory]
    [InlineData(1280, 720, 1920, 1080)]
    [InlineData(1024, 768, 1920, 1440)]
    [InlineData(2700, 1080, 2592, 1080)] // at most 12:5
    [InlineData(1000, 1000, 1920, 1536)] // at least 5:4
    public void The_canvas_takes_the_shape_of_the_window_within_limits(int width, int height, float canvasWidth, float canvasHeight)
    {
        Screen.SetWindow(width, height);
        Assert.Equal((canvasWidth, canvasHeight), (MathF.Round(Screen.Size.X), MathF.Round(Screen.Size.Y)));
        Assert.Equal(Screen.Size / 2, Screen.ToCanvas(new(width / 2f, height / 2f)), (a, b) => Vector2.Distance(a, b) < 0.01f);
    }

    float LeftOf(Node node) => node.Rect!.Box.X - mParent.Rect!.Box.X;

    static Node Make(string rect, Node? parent) => TestGame.Place("box", rect, parent);
}
