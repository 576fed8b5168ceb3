namespace VelMora.UI;

/// <summary>Row at the end of a section.</summary>
public class CellViewFooter : BaseCellView;
