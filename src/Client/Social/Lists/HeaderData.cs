namespace Client;

/// <summary>Opens a section of a list with its name.</summary>
public sealed class HeaderData : Data
{
    public string Header = "";
    public Color HeaderBGColor = Util.GetColor("181C25"), HeaderTextColor = Util.GetColor("05C275");
    public int SectionIndex;
}
