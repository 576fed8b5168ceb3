namespace VelMora.UI;

/// <summary>A row tells its list that it was tapped, or wants to be shown anew.</summary>
public delegate void SelectedDelegate(BaseCellView rowCellView);
