namespace Client;

/// <summary>Closes a section of which more can be fetched.</summary>
public sealed class FooterWithBtnRowData : FooterData
{
    public string FooterText = "";
}
