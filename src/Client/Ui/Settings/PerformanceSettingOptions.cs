/*
 * Translates between the toggles of an FpsToggleGroup and frame rate options, and passes each
 * choice on through OnFpsChanged without storing it.
 */
namespace Client;

/// <summary>The choice between 30 and 60 frames per second.</summary>
public sealed class PerformanceSettingOptions : Component
{
    /// <summary>
    /// The order must match that of the toggles, because values are cast to indices and back.
    /// </summary>
    public enum FpsOptions { Fps30, Fps60 }

    const int kLowRate = 30;

    [Field] FpsToggleGroup fpsToggleGroup = null!;

    public event Action<FpsOptions>? OnFpsChanged;

    protected override void OnCreated() => fpsToggleGroup.Chosen += OnToggleChanged;

    protected override void OnFirstFrame()
    {
        // Any stored rate other than 30 selects Fps60.
        bool isLowRate = GameManager.GetInstance().ProfileManager.StoredGameFps == kLowRate;
        UpdateTogglOption(isLowRate ? FpsOptions.Fps30 : FpsOptions.Fps60);
    }

    public void UpdateTogglOption(FpsOptions value) => fpsToggleGroup.EnableToggleAt((int)value);

    public void OnToggleChanged(int value) => OnFpsChanged?.Invoke((FpsOptions)value);
}
