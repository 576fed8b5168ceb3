namespace Client;

/// <summary>A row of tickets that share its width; those of a last row that is not full hang in its middle.</summary>
public sealed class TicketRow : PoolableGridRowView
{
    protected override void SetRowUI(List<PoolableGridCellView> cells)
    {
        float width = (Rect.Size.X - 2 * TicketRack.StandsOut - spacing * (cells.Count - 1)) / cells.Count;
        foreach (var cell in cells) cell.Rect.Size = cell.Rect.Size with { X = width };
    }
}
