namespace Client;

/// <summary>A grid whose cells share out its width or, in fixed rows, its height.</summary>
public sealed class ResizeGridLayoutGroup : GridLayout
{
    [Field] bool fitX = true;
    [Field] bool fitY = true;

    public override void Arrange(Rect[] children)
    {
        var fitting = FittingCell();
        // a new size asks for the next arrangement
        if (CellSize != fitting) CellSize = fitting;
        base.Arrange(children);
    }

    Vector2 FittingCell()
    {
        if (Columns > 0 && fitX)
        {
            float gaps = Spacing.X * (Columns - 1) / Columns;
            return CellSize with { X = Rect.Size.X / Columns - gaps - Padding.Left - Padding.Right };
        }
        return Rows > 0 && fitY ? CellSize with { Y = (Rect.Size.Y - Spacing.Y * (Rows - 1) - Padding.Top - Padding.Bottom) / Rows } : CellSize;
    }
}
