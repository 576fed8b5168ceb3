namespace Client;

/// <summary>Data of the row at the end of a section.</summary>
public class FooterData : Data
{
    public int SectionIndex;
}
