namespace Client;

/// <summary>Look of a tab with text. Adds its fonts and text colours, in the normal and the selected state.</summary>
public class ButtonWithFontProperty : ButtonProperty
{
    public Font? normalFont, selectedFont;
    public Color normalFontColor = Color.White, selectedFontColor = Color.White;
}
