namespace Client;

/// <summary>Signs of one class of heroes.</summary>
public sealed class HeroCardType
{
    public Sprite? HeroTypeIcons, HeroTypeFlatPatterns;
}
