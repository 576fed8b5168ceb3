namespace Client;

/// <summary>A hero's figure on a screen, which wears whatever look is asked for.</summary>
public sealed class HeroSkeletonGraphic(Skeleton AnimationSkeleton, HeroAnimation.Configuration configuration, HeroAnimation.State state)
    : HeroSkeletonAnimator(AnimationSkeleton, configuration, state)
{
    protected override string SkinFor(string asked) => asked;
}
