namespace Client;

/// <summary>Look of a text in a skin. Its size stays as the template has it.</summary>
public sealed class TextData : ElementLook
{
    public Font? font;
    public FontStyle? fontStyle;
}
