namespace Client;

/// <summary>Look of a tab with text. Adds the fonts and colours of the text.</summary>
public class ButtonWithFontProperty : ButtonProperty
{
    public Font? normalFont, selectedFont;
    public Color normalFontColor = Color.White, selectedFontColor = Color.White;
}
