namespace Client;

/// <summary>Closes a section of a list.</summary>
public class FooterData : Data
{
    public int SectionIndex;
}
