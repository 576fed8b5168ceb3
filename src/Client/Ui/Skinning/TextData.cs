namespace Client;

/// <summary>How the skin writes a text; its size stays that of the template.</summary>
public sealed class TextData : ElementLook
{
    public Font? font;
    public FontStyle? fontStyle;
}
