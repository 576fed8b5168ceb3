namespace Client;

/// <summary>A hero at a certain level. Combines the data of the hero with those of the level.</summary>
public sealed record HeroConfig(HeroData BaseHeroData, HeroLevelData? LevelData, int maxStars = 5) : IHeroConfig
{
    public string Id => LevelData?.Id ?? BaseHeroData.Id;
    public string WeaponId => BaseHeroData.WeaponId;
    public string[] WeaponIds => BaseHeroData.WeaponIds ?? [BaseHeroData.WeaponId];
    public string BaseId => BaseHeroData.BaseId;
    public string HeroName => BaseHeroData.HeroName;
    public string Description => BaseHeroData.Desc;
    public PlayerType HeroClass => BaseHeroData.Type;
    public ItemRarity ItemRarity => BaseHeroData.ItemRarity;
    public string Rarity => BaseHeroData.Rarity;
    public int Sort => BaseHeroData.Sort;
    public int Level => LevelData?.Level ?? 1;
    public bool IsExclusive => BaseHeroData.IsExclusive;
    public Vector3 WeaponAttachmentPosition => BaseHeroData.WeaponAttachmentPosition;
    public float ProgressBarHeight => BaseHeroData.ProgressBarHeight;
    public float EffectsScale => BaseHeroData.EffectsScale;
    public string UnlockToken => BaseHeroData.UnlockKey;
    public int StarLevel => Level;
    public int Stars => Level;
    public float HeroScale => BaseHeroData.HeroScale;

    public StarLevel GetStarLevel(bool showStarsInDisplay)
    {
        if (!showStarsInDisplay) return new(currentStars: Level, level: Level, maxStars);
        // With five stars in a tier, level 5 has five stars in tier 1, and level 6 one star in tier 2.
        var (fullTiers, stars) = Math.DivRem(Level, maxStars);
        return stars != 0 ? new(stars, level: fullTiers + 1, maxStars) : new(currentStars: maxStars, level: fullTiers, maxStars);
    }
}
