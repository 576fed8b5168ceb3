namespace Client;

/// <summary>Data of the row at the end of a section of which more can be fetched.</summary>
public sealed class FooterWithBtnRowData : FooterData
{
    public string FooterText = "";
}
