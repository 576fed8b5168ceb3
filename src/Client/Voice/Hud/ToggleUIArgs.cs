namespace Client;

/// <summary>With what a switch begins, and what follows each tap on it. What is left out stays as its template has it.</summary>
public readonly record struct ToggleUIArgs(bool isOn, Action? toggleTapCallback)
{
    public Sprite? onIcon { get; init; }
    public Sprite? offIcon { get; init; }

    /// <summary>Of its face while it is off.</summary>
    public string? offStyle { get; init; }
}
