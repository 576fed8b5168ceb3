namespace Client;

/// <summary>How a tab with a name looks, chosen and not.</summary>
public class ButtonWithFontProperty : ButtonProperty
{
    public Font? normalFont, selectedFont;
    public Color normalFontColor = Color.White, selectedFontColor = Color.White;
}
