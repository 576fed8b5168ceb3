namespace Client;

/// <summary>Animates a hero's skeleton on a screen, in any skin.</summary>
public sealed class HeroSkeletonGraphic(Skeleton AnimationSkeleton, HeroAnimation.Configuration configuration, HeroAnimation.State state)
    : HeroSkeletonAnimator(AnimationSkeleton, configuration, state)
{
    protected override string SkinFor(string asked) => asked;
}
