/*
 * Links a slider to the event bus in both directions: moving it raises a FromSlider event, and a
 * SetSlider event with its name moves it.
 */
using System.Globalization;

namespace Client;

/// <summary>A slider that changes a number in the running game.</summary>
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

    void OnSliderEvent(MMDebugMenuSliderEvent sliderEvent)
    {
        // The slider also hears its own FromSlider events, and the check of the mode drops them.
        if (sliderEvent.Mode != MMDebugMenuSliderEvent.EventModes.SetSlider || sliderEvent.SliderName != mName) return;
        // Set silently, since Changed would send the value out again as FromSlider.
        mSlider.SetSilently(sliderEvent.Value);
        ShowValue();
    }

    void ShowValue() => mValue.Text = mSlider.Value.ToString("0.##", CultureInfo.InvariantCulture);
}
