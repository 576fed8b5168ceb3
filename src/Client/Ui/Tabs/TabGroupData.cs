namespace Client;

/// <summary>How the tabs of a strip look, chosen and not.</summary>
public class TabGroupData
{
    public Sprite? normalSprite, selectedSprite;
    public Color normalBGColor = Color.White, selectedBGColor = Color.White;
    public Color normalIconColor = Color.White, selectedIconColor = Color.White;
    public Font? normalFont, selectedFont;
    public Color normalFontColor = Color.White, selectedFontColor = Color.White;
    public Color normalShadowColor = Color.White, selectedShadowColor = Color.White;
}
