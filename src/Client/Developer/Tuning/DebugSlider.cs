using System.Globalization;

namespace Client;

/// <summary>A slider that tunes one number of the running game.</summary>
public sealed class DebugSlider : Component
{
    [Field] string mName = "";
    [Field] Slider mSlider = null!;
    [Field] Label mValue = null!;

    protected override void OnCreated() => mSlider.Changed += value =>
    {
        ShowValue();
        Bus<MMDebugMenuSliderEvent>.Raise(new(mName, value, MMDebugMenuSliderEvent.EventModes.FromSlider));
    };

    protected override void OnEnabled()
    {
        Bus<MMDebugMenuSliderEvent>.Raised += OnSliderEvent;
        ShowValue();
    }

    protected override void OnDisabled() => Bus<MMDebugMenuSliderEvent>.Raised -= OnSliderEvent;

    void OnSliderEvent(MMDebugMenuSliderEvent told)
    {
        if (told.Mode != MMDebugMenuSliderEvent.EventModes.SetSlider || told.SliderName != mName) return;
        mSlider.SetSilently(told.Value);
        ShowValue();
    }

    void ShowValue() => mValue.Text = mSlider.Value.ToString("0.##", CultureInfo.InvariantCulture);
}
