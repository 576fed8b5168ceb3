namespace QZ_UIScreens;

/// <summary>The pointer of a wheel, which every peg flicks aside.</summary>
public sealed class SpinnerPinScript : Component
{
    const float kAside = 35, kOut = 0.1f, kBack = 0.08f;

    [Field] Node mPin = null!;
    [Field] Particles particleSpinnerSparkFX = null!;

    public void Flick(bool isClockwise)
    {
        Tween.StopAll(mPin);
        particleSpinnerSparkFX.Play();
        Tween.Row(mPin.TurnTo(isClockwise ? kAside : -kAside, kOut), mPin.TurnTo(0, kBack));
    }
}
