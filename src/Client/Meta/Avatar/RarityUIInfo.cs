namespace QZ_UIScreens;

/// <summary>Podium and glow for items of a rarity.</summary>
public sealed class RarityUIInfo
{
    public RarityEnum Rarity;
    public Sprite? PodiumImg;
    public Color ColorInfo;
}
