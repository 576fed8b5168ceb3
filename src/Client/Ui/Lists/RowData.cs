namespace Client;

/// <summary>Data of a row with a text.</summary>
public class RowData : Data
{
    public string RowText = "";
    public int SectionIndex;
}
