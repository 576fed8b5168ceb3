namespace Client;

/// <summary>A row of result cards that share its width. Cards in an incomplete last row are as wide as the others, and centred.</summary>
public sealed class TicketRow : PoolableGridRowView
{
    protected override void SetRowUI(List<PoolableGridCellView> cells)
    {
        // There is a cell for each column, even if the last row has fewer cards.
        float width = (Rect.Size.X - 2 * TicketRack.Overhang - spacing * (cells.Count - 1)) / cells.Count;
        foreach (var cell in cells) cell.Rect.Size = cell.Rect.Size with { X = width };
    }
}
