namespace Client;

/// <summary>Called when a cell of a grid is tapped.</summary>
public delegate void SelectedGridCellDelegate(PoolableGridCellView rowCellView);
