namespace Client;

/// <summary>Colours of the gradient on hero cards of one rarity.</summary>
public sealed class HeroCardColor
{
    public string ItemRarity = "";
    public Color RarityTopColor, RarityBottomColor;
}
