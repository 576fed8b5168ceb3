namespace Client;

/// <summary>Data of the row at the end of a section, with a button that fetches more.</summary>
public sealed class FooterWithBtnRowData : FooterData
{
    public string FooterText = "";
}
