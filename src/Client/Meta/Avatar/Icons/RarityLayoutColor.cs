namespace Client;

/// <summary>Colours of a card of one rarity.</summary>
public sealed class RarityLayoutColor
{
    public string ItemRarity = "";
    public Color RarityColor, RarityGredinetColor, RarityTitleColor;
}
