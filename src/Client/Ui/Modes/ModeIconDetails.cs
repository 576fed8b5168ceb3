namespace Client;

/// <summary>A built-in icon of a mode.</summary>
public sealed class ModeIconDetails
{
    public string ModeKey = "";
    public Sprite? Icon;
}
