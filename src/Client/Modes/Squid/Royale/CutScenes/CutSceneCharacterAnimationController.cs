namespace QZ.Animation;

/// <summary>Plays the animations of a character in a cut scene.</summary>
public sealed class CutSceneCharacterAnimationController : Component
{
    [Field] Skeleton characterSkeleton = null!;

    public Skeleton GetSkeletonGraphic() => characterSkeleton;

    public void SetSkeletonDataAsset(SkeletonData skeletonData) => characterSkeleton.Data = skeletonData;

    /// <param name="freezePose">If true, all current animations are stopped first.</param>
    public void SetCharacterStartAnimation(string animationName, bool freezePose, bool loop)
    {
        if (freezePose) characterSkeleton.Clear();
        characterSkeleton.Play(track: 0, animationName, loop);
    }

    public void PlayAnimationWithoutLoop(string animationName) => characterSkeleton.Play(track: 0, animationName, loop: false);

    public void PlayAnimationWithLoop(string animationName) => characterSkeleton.Play(track: 0, animationName, loop: true);
}
