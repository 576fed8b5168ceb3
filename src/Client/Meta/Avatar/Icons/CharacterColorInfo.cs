namespace Client;

/// <summary>The light in which a new hero of one rarity enters.</summary>
public sealed class CharacterColorInfo
{
    public ItemRarity Rarity;
    public Gradient? Gradient;
    public Color RayColor, Triangle;
}
