namespace Client;

/// <summary>Fonts and colours of an entry in the wardrobe's menu, selected or not.</summary>
public sealed class CustmizationMenuData
{
    public Font? normalFont, selectedFont;
    public Color normalColor = Color.White, selectedColor = Color.White;
}
