namespace QZ_UIScreens;

/// <summary>The drum and the glow of a rarity.</summary>
public sealed class RarityUIInfo
{
    public RarityEnum Rarity;
    public Sprite? PodiumImg;
    public Color ColorInfo;
}
