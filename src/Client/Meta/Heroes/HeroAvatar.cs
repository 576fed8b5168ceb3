/*
 * Resolves the look of a hero from an optional skin laid over the hero's data. The properties ask
 * the current skin first and fall back to the hero's own value, or to an empty one. Nothing is
 * cached, so after SetSkin the next read follows the new skin.
 */
namespace Client;

/// <summary>The look of a hero: that of a skin, or the default one.</summary>
public sealed class HeroAvatar(HeroData heroData, HeroSkinData? skinData) : IHeroAvatar
{
    public HeroSkinData? SkinData { get; private set; } = skinData;
    /// <summary>
    /// An empty id in the skin counts as none, so the hero's own animator is used.
    /// </summary>
    public string AnimatorId => SkinData?.animatorId is { Length: > 0 } id ? id : heroData.animatorId;
    public string Image => SkinData?.Image ?? heroData.HeroName.ToUpperInvariant();
    public string DefaultSkinName => GetSkinName(isPrimary: true);
    public string SkeletonId => SkinData?.skeletonId is { Length: > 0 } id ? id : heroData.skeletonId;
    public string SkinId => SkinData?.Id ?? "";
    public string DisplayName => SkinData?.Name ?? "";
    public string Description => SkinData?.Description ?? "";
    public bool IsDefault => SkinData?.IsDefault ?? false;
    string SkinPrefix => SkinData?.SkinName ?? heroData.DefaultSkinName;

    public void SetSkin(HeroSkinData? skinData) => SkinData = skinData;
    public string GetSkinName(bool isPrimary) => $"{SkinPrefix}_{(isPrimary ? "primary" : "secondary")}";
}
