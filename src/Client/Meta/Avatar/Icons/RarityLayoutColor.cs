namespace Client;

/// <summary>Colours and background for one rarity.</summary>
public sealed class RarityLayoutColor
{
    public string ItemRarity = "";
    public Color RarityColor, RarityGredinetColor, RarityHeaderColor, RarityTitleColor;
    public Sprite? Sprite;
}
