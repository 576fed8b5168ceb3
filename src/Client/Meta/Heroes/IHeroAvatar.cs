namespace Client;

/// <summary>How a hero looks.</summary>
public interface IHeroAvatar
{
    string AnimatorId { get; }
    string Image { get; }

    /// <summary>Name of the skin in which the hero holds the primary weapon.</summary>
    string DefaultSkinName { get; }
    string SkeletonId { get; }
    string SkinId { get; }
    string DisplayName { get; }
    string Description { get; }
    bool IsDefault { get; }
    HeroSkinData? SkinData { get; }
    void SetSkin(HeroSkinData? skinData);
    /// <summary>Name of the skin in which the hero holds the primary or the secondary weapon.</summary>
    string GetSkinName(bool isPrimary);
}
