namespace Client;

/// <summary>A row with two lines and a picture.</summary>
public class BaseCardData : RowData
{
    public Sprite? IconSprite;
    public string Icon = "";
    public string SubText = "";
    public string IconAnimName = "";
}
