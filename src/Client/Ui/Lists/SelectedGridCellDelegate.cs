namespace Client;

/// <summary>A cell of a grid was tapped.</summary>
public delegate void SelectedGridCellDelegate(PoolableGridCellView rowCellView);
