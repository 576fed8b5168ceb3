namespace Client;

/// <summary>The choice between 30 and 60 pictures a second.</summary>
public sealed class PerformanceSettingOptions : Component
{
    public enum FpsOptions { Fps30, Fps60 }

    const int kSlow = 30;

    [Field] Toggle mThirty = null!;
    [Field] Toggle mSixty = null!;
    [Field] Label mThirtyText = null!;
    [Field] Label mSixtyText = null!;

    public event Action<FpsOptions>? OnFpsChanged;

    protected override void OnCreated()
    {
        mThirty.Changed += on => Chose(on, FpsOptions.Fps30);
        mSixty.Changed += on => Chose(on, FpsOptions.Fps60);
    }

    protected override void OnFirstFrame() =>
        UpdateTogglOption(GameManager.GetInstance().ProfileManager.StoredGameFps == kSlow ? FpsOptions.Fps30 : FpsOptions.Fps60);

    public void UpdateTogglOption(FpsOptions value) => (value == FpsOptions.Fps30 ? mThirty : mSixty).IsOn = true;

    void Chose(bool on, FpsOptions value)
    {
        (mThirtyText.Alpha, mSixtyText.Alpha) = mThirty.IsOn ? (1f, 0.6f) : (0.6f, 1f);
        if (on) OnFpsChanged?.Invoke(value);
    }
}
