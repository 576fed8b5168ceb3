namespace Client;

/// <summary>Colours of the screen that reveals a new hero, for one rarity.</summary>
public sealed class CharacterColorInfo
{
    public ItemRarity Rarity;
    public Gradient? Gradient;
    public Color RayColor, Triangle;
}
