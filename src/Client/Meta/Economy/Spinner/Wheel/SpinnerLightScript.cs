namespace QZ_UIScreens;

/// <summary>The lights on a wheel's rim: every second one is lit, and they change places.</summary>
public sealed class SpinnerLightScript : Component
{
    const float kFast = 0.25f, kSlow = 1;

    [Field] Sprite mOn = null!;
    [Field] Sprite mOff = null!;

    double mNext;
    int mTurn;

    public bool IsRunning { get; set; }

    protected override void OnFrame()
    {
        if (Clock.Now < mNext) return;
        mNext = Clock.Now + (IsRunning ? kFast : kSlow);
        mTurn++;
        foreach (var (i, light) in Node.Children.Index()) light.Get<Image>()!.Sprite = (i + mTurn) % 2 == 0 ? mOn : mOff;
    }
}
