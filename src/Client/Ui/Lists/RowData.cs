namespace Client;

/// <summary>A row of a list with a text.</summary>
public class RowData : Data
{
    public string RowText = "";
    public int SectionIndex;
}
