namespace Client;

/// <summary>Signs and colour of one class of heroes.</summary>
public sealed class HeroCardType
{
    public Sprite? HeroTypeFlatIcon, HeroTypeIcons, HeroTypeFlatPatterns;
    public Color HeroTypeColor;
}
