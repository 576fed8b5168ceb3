namespace Client;

/// <summary>Initial state and look of a <see cref="CustomIconToggle"/>, and the callback for taps. Values that aren't set stay as they are.</summary>
public readonly record struct ToggleUIArgs(bool isOn, Action? toggleTapCallback)
{
    public Sprite? onIcon { get; init; }
    public Sprite? offIcon { get; init; }

    /// <summary>Style of the button while unmuted.</summary>
    public string? offStyle { get; init; }
}
