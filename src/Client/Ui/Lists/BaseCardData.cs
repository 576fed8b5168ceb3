namespace Client;

/// <summary>Data of a row with two lines of text and an image.</summary>
public class BaseCardData : RowData
{
    public Sprite? IconSprite;
    public string Icon = "";
    public string SubText = "";
    public string IconAnimName = "";
}
