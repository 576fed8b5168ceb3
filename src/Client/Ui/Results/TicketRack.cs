namespace Client;

/// <summary>Board with the result cards. The fewer cards there are, the larger they are shown. The board ends below the last row.</summary>
public sealed class TicketRack : Component
{
    const int kMaxForTwoColumns = 4, kMaxForThreeColumns = 12, kRowHeight = 140;
    const float kMaxScale = 1.6f, kMinRelativeScale = 0.9f;

    /// <summary>Distance by which the star, ring and crown of a card extend beyond it. The list is larger by this distance on each side.</summary>
    public const float Overhang = 20;

    [Field] Node mList = null!;
    /// <summary>Width of a card, and maximum height of the board.</summary>
    [Field] float mTicket = 374, mHighest = 600;

    /// <summary>Fits the board to a number of cards, and returns the number of columns.</summary>
    public int Fit(int tickets)
    {
        int usualColumns = tickets switch
        {
            <= kMaxForTwoColumns => 2,
            <= kMaxForThreeColumns => 3,
            _ => 4,
        };
        var board = Node.Parent!.Rect!;
        float width = board.Size.X;
        float middle = board.Position.Y + board.Size.Y / 2;
        // Avoids a single card in the last row if another column makes the cards only a little smaller.
        bool isLastAlone = tickets > usualColumns && tickets % usualColumns == 1;
        bool hasSpaceForAnother = ScaleFor(usualColumns + 1) > kMinRelativeScale * ScaleFor(usualColumns);
        int columns = isLastAlone && hasSpaceForAnother ? usualColumns + 1 : usualColumns;
        float scale = ScaleFor(columns);
        board.Size = new(width, RowsFor(columns) * kRowHeight * scale);
        board.Position = board.Position with { Y = middle - board.Size.Y / 2 };
        mList.Scale = new(scale);
        mList.Rect!.Size = board.Size / scale + new Vector2(2 * Overhang);
        return columns;

        int RowsFor(int columns) => Math.Max(1, (tickets + columns - 1) / columns);

        // The largest scale at which the cards fit into the width and the height.
        float ScaleFor(int columns)
        {
            float scaleByWidth = width / (columns * mTicket);
            float scaleByHeight = mHighest / (RowsFor(columns) * kRowHeight);
            return MathF.Min(kMaxScale, MathF.Min(scaleByWidth, scaleByHeight));
        }
    }
}
