namespace Client;

/// <summary>Colours of the segments of the prize wheel for one rarity.</summary>
public sealed class SpinRarityLayoutColor
{
    public string ItemRarity = "";
    public Color RarityColor, RarityGredinetColor;
}
