namespace Client;

/// <summary>Starts clips on figures and tells how they go on. Without a figure nothing happens.</summary>
public interface IAnimate
{
    void Animate(Skeleton? skeleton, int trackIndex, string animKey, bool loop);

    /// <summary>The action runs after each round of the clip.</summary>
    void AnimateComplete(Skeleton? skeleton, int trackIndex, string animKey, bool loop, Action onComplete);
    void AnimateStart(Skeleton? skeleton, int trackIndex, string animKey, bool loop, Action onStart);
    void AnimateInterrupt(Skeleton? skeleton, int trackIndex, string animKey, bool loop, Action onInterrupt);
    void AnimateEnd(Skeleton? skeleton, int trackIndex, string animKey, bool loop, Action onEnd);
}
