namespace Client;

/// <summary>The colours of a piece of the wheel of one rarity.</summary>
public sealed class SpinRarityLayoutColor
{
    public string ItemRarity = "";
    public Color RarityColor, RarityGredinetColor;
}
