namespace Client;

/// <summary>Icons, pattern and colour of a hero class.</summary>
public sealed class HeroCardType
{
    public Sprite? HeroTypeFlatIcon, HeroTypeIcons, HeroTypeFlatPatterns;
    public Color HeroTypeColor;
}
