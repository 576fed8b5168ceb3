namespace Client;

/// <summary>Sprites and colours of a tab, in its normal and its selected state.</summary>
public class ButtonProperty
{
    public Sprite? normalSprite, selectedSprite;
    public Color normalBGColor = Color.White, selectedBGColor = Color.White;
    public Color normalIconColor = Color.White, selectedIconColor = Color.White;
    public Color normalShadowColor = Color.White, selectedShadowColor = Color.White;
}
