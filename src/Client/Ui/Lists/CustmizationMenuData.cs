namespace Client;

/// <summary>How an entry of the wardrobe's menu looks, chosen and not.</summary>
public sealed class CustmizationMenuData
{
    public Font? normalFont, selectedFont;
    public Color normalColor = Color.White, selectedColor = Color.White;
}
