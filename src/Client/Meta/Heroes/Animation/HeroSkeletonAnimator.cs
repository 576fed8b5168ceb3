namespace Client;

/// <summary>Animates a hero's skeleton in the skin for the weapon in hand.</summary>
public class HeroSkeletonAnimator(Skeleton AnimationSkeleton, HeroAnimation.Configuration configuration, HeroAnimation.State state) : IHeroAnimator
{
    public void SetSkin(string? skinName, string initAnimation)
    {
        if (skinName is null || !AnimationSkeleton.IsAlive()) return;
        AnimationSkeleton.Skin = SkinFor(skinName);
        AnimationSkeleton.Data = configuration.DataAsset;
        SetAnimation(trackIndex: 0, initAnimation, loop: true);
    }

    public void SetAnimation(int trackIndex, string animation, bool loop) => AnimationSkeleton.Play(trackIndex, animation, loop);

    /// <summary>
    /// The skin to show when one is requested. Here it is always the hero's skin for the weapon in hand; <see cref="HeroSkeletonGraphic"/> shows the
    /// requested one.
    /// </summary>
    protected virtual string SkinFor(string asked) => configuration.Avatar.GetSkinName(state.IsPrimary);
}
