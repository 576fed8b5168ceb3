namespace Client;

/// <summary>Look of a tab with text: also its fonts and text colours, normal and selected.</summary>
public class ButtonWithFontProperty : ButtonProperty
{
    public Font? normalFont, selectedFont;
    public Color normalFontColor = Color.White, selectedFontColor = Color.White;
}
