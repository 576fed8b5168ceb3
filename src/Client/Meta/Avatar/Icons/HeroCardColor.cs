namespace Client;

/// <summary>From which colour to which the card of a hero of one rarity runs.</summary>
public sealed class HeroCardColor
{
    public string ItemRarity = "";
    public Color RarityTopColor, RarityBottomColor;
}
