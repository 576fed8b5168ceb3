namespace VelMora.UI;

/// <summary>Called by a row that was tapped or needs to be updated.</summary>
public delegate void SelectedDelegate(BaseCellView rowCellView);
