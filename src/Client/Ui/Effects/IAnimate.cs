namespace Client;

/// <summary>Starts animations of skeletons and reports their progress. Without a skeleton nothing happens.</summary>
public interface IAnimate
{
    void Animate(Skeleton? skeleton, int trackIndex, string animKey, bool loop);

    /// <summary>Starts an animation. The action runs after each loop.</summary>
    void AnimateComplete(Skeleton? skeleton, int trackIndex, string animKey, bool loop, Action onComplete);
    void AnimateStart(Skeleton? skeleton, int trackIndex, string animKey, bool loop, Action onStart);
    void AnimateInterrupt(Skeleton? skeleton, int trackIndex, string animKey, bool loop, Action onInterrupt);

    /// <summary>
    /// Stops all animations of the skeleton, then starts this one. The action runs when the animation is replaced or cleared, not when it has run through.
    /// </summary>
    void AnimateEnd(Skeleton? skeleton, int trackIndex, string animKey, bool loop, Action onEnd);
}
