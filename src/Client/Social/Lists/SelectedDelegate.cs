namespace VelMora.UI;

/// <summary>Called by a row after a change for which the list must be reloaded.</summary>
public delegate void SelectedDelegate(BaseCellView rowCellView);
