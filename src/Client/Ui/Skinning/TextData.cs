namespace Client;

/// <summary>Look of a text in a skin.</summary>
public sealed class TextData : ElementLook
{
    public Font? font;
    public FontStyle? fontStyle;
}
