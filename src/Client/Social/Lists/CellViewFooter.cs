namespace VelMora.UI;

/// <summary>The end of a section.</summary>
public class CellViewFooter : BaseCellView;
