namespace QZ_UIScreens;

/// <summary>The pointer of a wheel, which is pushed aside by each passing peg.</summary>
public sealed class SpinnerPinScript : Component
{
    const float kPushAngle = 35, kPushTime = 0.1f, kReturnTime = 0.08f;

    [Field] Node mPin = null!;
    [Field] Particles particleSpinnerSparkFX = null!;

    public void Flick(bool isClockwise)
    {
        Tween.StopAll(mPin);
        particleSpinnerSparkFX.Play();
        Tween.Row(mPin.TurnTo(isClockwise ? kPushAngle : -kPushAngle, kPushTime), mPin.TurnTo(0, kReturnTime));
    }
}
