namespace Client;

/// <summary>A hero at a certain level.</summary>
public interface IHeroConfig
{
    HeroData BaseHeroData { get; }
    HeroLevelData? LevelData { get; }
    string Id { get; }
    string WeaponId { get; }
    string[] WeaponIds { get; }
    string BaseId { get; }
    string HeroName { get; }
    string Description { get; }
    PlayerType HeroClass { get; }
    ItemRarity ItemRarity { get; }
    string Rarity { get; }
    int Sort { get; }
    int Level { get; }
    bool IsExclusive { get; }
    Vector3 WeaponAttachmentPosition { get; }
    float ProgressBarHeight { get; }
    float EffectsScale { get; }
    string UnlockToken { get; }
    int StarLevel { get; }
    int Stars { get; }

    /// <param name="showStarsInDisplay">True to split the level into tiers of stars; false for the plain level.</param>
    StarLevel GetStarLevel(bool showStarsInDisplay);
    float HeroScale { get; }
}
