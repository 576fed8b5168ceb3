namespace Client;

/// <summary>Data of the row with the name of a section.</summary>
public sealed class HeaderData : Data
{
    public string Header = "";
    public Color HeaderBGColor = Util.GetColor("181C25"), HeaderTextColor = Util.GetColor("05C275");
    public int SectionIndex;
}
