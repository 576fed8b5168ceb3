namespace Client;

/// <summary>A slider of the developers was moved, or is to show another value.</summary>
public readonly record struct MMDebugMenuSliderEvent(string SliderName, float Value, MMDebugMenuSliderEvent.EventModes Mode)
{
    public enum EventModes { FromSlider, SetSlider }

    /// <summary>Lets the slider of that name show the value.</summary>
    public static void Set(string name, float value) => Bus<MMDebugMenuSliderEvent>.Raise(new(name, value, EventModes.SetSlider));
}
