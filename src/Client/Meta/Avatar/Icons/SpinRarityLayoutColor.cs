namespace Client;

/// <summary>Colours of one rarity for the prize wheel, its prizes, and crates in the shop.</summary>
public sealed class SpinRarityLayoutColor
{
    public string ItemRarity = "";
    public Color RarityColor, RarityGredinetColor;
}
