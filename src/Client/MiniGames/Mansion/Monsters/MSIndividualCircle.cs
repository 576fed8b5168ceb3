/*
 * Tints one plate and passes its taps to the MSGamePlayController above it, which judges the tap
 * and calls back the method for a right or a wrong one. Each colour method stops the tweens on the
 * plate's node before it starts its own.
 */
namespace QZ_MiniTasks;

/// <summary>One of the plates on a pentagram.</summary>
public sealed class MSIndividualCircle : Component
{
    const float kPulseTime = 0.75f, kWrongTintTime = 1, kFadeTime = 0.5f;
    static readonly Color sHidden = Color.White with { A = 0 };

    [Field] int mCircleId;
    [Field] Touch mCircleButton = null!;
    [Field] Image mCircleImg = null!;

    bool isAlreadyInGreenColor;

    public int Id => mCircleId;

    protected override void OnCreated() => mCircleButton.Tapped += () =>
    {
        // Until the next plate lights up, this plate's id is still the expected one, so a second
        // tap would be counted again without this check.
        if (!isAlreadyInGreenColor) Node.GetAbove<MSGamePlayController>()!.OnCircleTapped(this);
    };

    protected override void OnEnabled()
    {
        Tween.StopAll(Node);
        isAlreadyInGreenColor = false;
        mCircleImg.Color = sHidden;
    }

    public void ShowHighLightAnim(Color color)
    {
        Tween.StopAll(Node);
        mCircleImg.Color = Color.White with { A = 0.5f };
        mCircleImg.TintTo(color, kPulseTime).Loop(times: -1, LoopKind.Back);
    }

    public void SetCorrectColor(Color color)
    {
        isAlreadyInGreenColor = true;
        Tween.StopAll(Node);
        mCircleImg.Color = Color.White;
        mCircleImg.TintTo(color, kPulseTime);
    }

    public void SetWrongInputColor(Color color)
    {
        Tween.StopAll(Node);
        mCircleImg.Color = new Color(0, 0, 0);
        Tween.Row(mCircleImg.TintTo(color, kWrongTintTime), mCircleImg.FadeTo(0, kFadeTime));
    }
}
