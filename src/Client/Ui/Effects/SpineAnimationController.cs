/*
 * Passes each call on to Skeleton.Play and attaches the caller's action to one event of the
 * playback that comes back. The methods with an action differ in which event that is, and
 * AnimateEnd also clears the skeleton first. If there is no skeleton or no playback, the action
 * isn't attached to anything.
 */
namespace Client;

/// <summary>Starts the animations of skeletons.</summary>
public sealed class SpineAnimationController : IAnimate
{
    public void Animate(Skeleton? skeleton, int trackIndex, string animKey, bool loop) => skeleton?.Play(trackIndex, animKey, loop);

    public void AnimateComplete(Skeleton? skeleton, int trackIndex, string animKey, bool loop, Action onComplete)
    {
        if (skeleton?.Play(trackIndex, animKey, loop) is { } playback) playback.Completed += onComplete;
    }

    public void AnimateStart(Skeleton? skeleton, int trackIndex, string animKey, bool loop, Action onStart)
    {
        if (skeleton?.Play(trackIndex, animKey, loop) is { } playback) playback.Started += onStart;
    }

    public void AnimateInterrupt(Skeleton? skeleton, int trackIndex, string animKey, bool loop, Action onInterrupt)
    {
        if (skeleton?.Play(trackIndex, animKey, loop) is { } playback) playback.Interrupted += onInterrupt;
    }

    /// <summary>Stops the animations on all tracks, then starts one.</summary>
    public void AnimateEnd(Skeleton? skeleton, int trackIndex, string animKey, bool loop, Action onEnd)
    {
        // Clearing has to come before Play, or it would remove the new animation as well. The
        // action is attached only to the new playback, so this clearing can't trigger it.
        skeleton?.Clear();
        if (skeleton?.Play(trackIndex, animKey, loop) is { } playback) playback.Ended += onEnd;
    }

    /// <summary>Like <see cref="AnimateEnd"/>, but always on the first track.</summary>
    public void AnimateDispose(Skeleton? skeleton, int trackIndex, string animKey, bool loop, Action onDispose) =>
        AnimateEnd(skeleton, trackIndex: 0, animKey, loop, onDispose);
}
