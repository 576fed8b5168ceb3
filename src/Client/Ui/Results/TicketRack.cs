namespace Client;

/// <summary>The board that the tickets hang on: the fewer they are, the larger, and it ends below the last.</summary>
public sealed class TicketRack : Component
{
    const int kFew = 4, kMany = 12, kRow = 140;
    const float kLargest = 1.6f, kLittle = 0.9f;

    /// <summary>Star, ring and crown of a ticket stand out so far, and the list has as much more room on each side.</summary>
    public const float StandsOut = 20;

    [Field] Node mList = null!;
    /// <summary>The width that a ticket needs, and the height that all may take.</summary>
    [Field] float mTicket = 374, mHighest = 600;

    /// <summary>Makes room for so many tickets and tells how many stand in a row.</summary>
    public int Fit(int tickets)
    {
        int columns = tickets <= kFew ? 2 : tickets <= kMany ? 3 : 4;
        var board = Node.Parent!.Rect!;
        float width = board.Size.X, middle = board.Position.Y + board.Size.Y / 2;
        // nobody hangs alone below the others if one more in a row costs little
        if (tickets > columns && tickets % columns == 1 && Scale(columns + 1) > kLittle * Scale(columns)) columns++;
        int rows = Rows(columns);
        float scale = Scale(columns);
        board.Size = new(width, rows * kRow * scale);
        board.Position = board.Position with { Y = middle - board.Size.Y / 2 };
        mList.Scale = new(scale);
        mList.Rect!.Size = board.Size / scale + new Vector2(2 * StandsOut);
        return columns;

        int Rows(int columns) => Math.Max(1, (tickets + columns - 1) / columns);
        float Scale(int columns) => MathF.Min(kLargest, MathF.Min(width / (columns * mTicket), mHighest / (Rows(columns) * kRow)));
    }
}
