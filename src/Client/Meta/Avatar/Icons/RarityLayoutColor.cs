namespace Client;

/// <summary>Colours and background of cards of one rarity.</summary>
public sealed class RarityLayoutColor
{
    public string ItemRarity = "";
    public Color RarityColor, RarityGredinetColor, RarityHeaderColor, RarityTitleColor;
    public Sprite? Sprite;
}
