namespace Client;

/// <summary>A grid whose cells share out the whole width.</summary>
public sealed class ResizeGridLayoutGroup : GridLayout
{
    [Field] bool fitX = true;

    public override void Arrange(Rect[] children)
    {
        if (Columns > 0 && fitX)
        {
            float gaps = Spacing.X * (Columns - 1) / Columns;
            CellSize = CellSize with { X = Rect.Size.X / Columns - gaps - Padding.Left - Padding.Right };
        }
        base.Arrange(children);
    }
}
