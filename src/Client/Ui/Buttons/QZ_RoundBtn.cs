using System.Collections;
using QZ_MiniTasks;

namespace Client;

/// <summary>A button that plays a sound when tapped and may have an animated skeleton.</summary>
public sealed class QZ_RoundBtn : Component
{
    const float kDisabledAlpha = 0.5f;

    [Field] Button? mButton;
    [Field] Label? mButtonText;
    [Field] Skeleton? mSkeleton;
    [Sound] string mAudioClipName = AudioClipHandler.ClickDefault;
    [Field] Action? OnButtonClicked;
    string mNormalStateAnimKey = "";
    bool mShouldLoopActiveState;
    Routine? delayedStart;

    protected override void OnCreated() => mButton ??= Node.Get<Button>();

    protected override void OnEnabled()
    {
        if (mButton != null) mButton.Tapped += OnTapped;
    }

    protected override void OnDisabled()
    {
        if (mButton != null) mButton.Tapped -= OnTapped;
    }

    /// <summary>Sets up the button. Presses have no animation of their own, so the parameters for one are ignored.</summary>
    public void InitializeButton(string text, string normalStateAnimKey, string pressStateAnimKey, Action? onButtonClicked, bool shouldLoopActiveState = false,
        float delay = 0, bool shouldWaitForPressStateAnimComp = false, string audioClipName = AudioClipHandler.ClickDefault)
    {
        if (mButtonText != null) mButtonText.Text = text;
        OnButtonClicked = onButtonClicked;
        mAudioClipName = audioClipName;
        mNormalStateAnimKey = normalStateAnimKey;
        mShouldLoopActiveState = shouldLoopActiveState;
        if (mButton != null) mButton.Interactable = true;
        if (mSkeleton == null) return;
        mSkeleton.Color = Color.White;
        Stop(delayedStart);
        delayedStart = Run(StartAfter(mSkeleton, delay));
    }

    public void ShowDisabledState()
    {
        if (mButton != null) mButton.Interactable = false;
        if (mSkeleton != null)
        {
            // The current animation goes on. If the skeleton is reset, its StartClip then plays only once.
            mSkeleton.StartLoop = false;
            mSkeleton.Alpha = kDisabledAlpha;
        }
    }

    IEnumerator StartAfter(Skeleton skeleton, float delay)
    {
        if (delay > 0) yield return Wait.Seconds(delay);
        skeleton.Play(track: 0, mNormalStateAnimKey, mShouldLoopActiveState);
    }

    void OnTapped()
    {
        QZ_SoundManager.Instance.PlayAudioClip(mAudioClipName);
        OnButtonClicked?.Invoke();
    }
}
