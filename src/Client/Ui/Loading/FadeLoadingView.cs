namespace Client;

/// <summary>A loading image that fades in and out.</summary>
public sealed class FadeLoadingView : BaseLoadingView
{
    const float kPause = 0.1f;

    protected override Tween GetAnimationSequence() =>
        Tween.Row(loadingImg.FadeTo(fromValue, tweenDuration), loadingImg.FadeTo(toValue, tweenDuration), Tween.Wait(kPause));
}
