namespace Client;

/// <summary>Event that reports that a debug slider was moved, or makes a slider show another value.</summary>
public readonly record struct MMDebugMenuSliderEvent(string SliderName, float Value, MMDebugMenuSliderEvent.EventModes Mode)
{
    public enum EventModes { FromSlider, SetSlider }

    /// <summary>Makes the slider with that name show the value.</summary>
    public static void Set(string name, float value) => Bus<MMDebugMenuSliderEvent>.Raise(new(name, value, EventModes.SetSlider));
}
