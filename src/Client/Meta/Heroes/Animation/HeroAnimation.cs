/*
 * Adds the weapon in hand to an animation's name and passes the result to the hero's animator.
 * Creating an instance already applies the default skin with the idle animation. Without an
 * animator, the calls do nothing.
 */
namespace Client;

/// <summary>Plays a hero's animations for the weapon in hand.</summary>
public sealed class HeroAnimation
{
    const string kIdle = "idle";

    public HeroAnimation(Configuration configuration, Reference reference, State state)
    {
        AnimConfiguration = configuration;
        AnimReference = reference;
        AnimState = state;
        // Has to come last, because SetSkin reads AnimReference and AnimState.
        SetSkin(configuration.Avatar.DefaultSkinName);
    }

    public Configuration AnimConfiguration { get; }
    public Reference AnimReference { get; }
    public State AnimState { get; }

    /// <summary>
    /// With State.Default, "idle" becomes "idle_secondary". Callers pass the bare key, since a full
    /// name would get a second suffix.
    /// </summary>
    public string GetAnimationName(string key) => $"{key}_{(AnimState.IsPrimary ? "primary" : "secondary")}";

    public void SetSkin(string? skinName) => AnimReference.HeroAnimator?.SetSkin(skinName, GetAnimationName(kIdle));

    public void SetAnimation(int trackIndex, string animation, bool loop) =>
        AnimReference.HeroAnimator?.SetAnimation(trackIndex, GetAnimationName(animation), loop);

    public sealed record Configuration(IHeroAvatar Avatar, SkeletonData DataAsset);

    public sealed record Reference(IHeroAnimator? HeroAnimator);

    public sealed record State(bool IsPrimary)
    {
        public static State Default => new(IsPrimary: false);
    }
}
