namespace QZ_UIScreens;

/// <summary>The lights on the rim of a wheel. Every other light is on, and at each step the lights swap between on and off.</summary>
public sealed class SpinnerLightScript : Component
{
    const float kFastInterval = 0.25f, kSlowInterval = 1;

    [Field] Sprite mOn = null!;
    [Field] Sprite mOff = null!;

    double mNext;
    int mStep;

    public bool IsRunning { get; set; }

    protected override void OnFrame()
    {
        if (Clock.Now < mNext) return;
        mNext = Clock.Now + (IsRunning ? kFastInterval : kSlowInterval);
        mStep++;
        foreach (var (i, light) in Node.Children.Index()) light.Get<Image>()!.Sprite = (i + mStep) % 2 == 0 ? mOn : mOff;
    }
}
