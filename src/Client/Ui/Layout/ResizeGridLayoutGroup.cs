namespace Client;

/// <summary>A grid whose cells fill its width or, if the number of rows is fixed, its height.</summary>
public sealed class ResizeGridLayoutGroup : GridLayout
{
    [Field] bool fitX = true;
    [Field] bool fitY = true;

    public override void Arrange(Rect[] children)
    {
        var fitting = FittingCell();
        // Setting the size requests another arrangement, so it is only set if it has changed.
        if (CellSize != fitting) CellSize = fitting;
        base.Arrange(children);
    }

    Vector2 FittingCell()
    {
        if (Columns > 0 && fitX)
        {
            // Each cell is narrower by the whole padding, not only by its share.
            float gaps = Spacing.X * (Columns - 1) / Columns;
            return CellSize with { X = Rect.Size.X / Columns - gaps - Padding.Left - Padding.Right };
        }
        if (Rows > 0 && fitY)
        {
            float gaps = Spacing.Y * (Rows - 1);
            return CellSize with { Y = (Rect.Size.Y - gaps - Padding.Top - Padding.Bottom) / Rows };
        }
        return CellSize;
    }
}
