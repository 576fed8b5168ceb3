/*
 * Connects the overlay's callbacks to the swipe hint and to the red background, which fades out on
 * completion.
 */
namespace QZ_MiniTasks;

/// <summary>A mirror that the player wipes clean.</summary>
public sealed class MSMirror : Component
{
    const float kFadeTime = 0.5f;

    [Field] MSMirrorOverlay mOverlay = null!;
    [Field] SwipeHint mHint = null!;
    [Field] Image RedBG = null!;

    public void Initialize(Action onComplete)
    {
        // A completed run leaves the background transparent, so it is made opaque again.
        RedBG.Alpha = 1;
        mOverlay.Initialize();
        mOverlay.OnTouch = mHint.CancelTutorial;
        mOverlay.CompletedCallback = () =>
        {
            RedBG.FadeTo(0, kFadeTime);
            onComplete();
        };
    }
}
