namespace Client;

/// <summary>Toggles for the frame rates. The texts of those that aren't selected are translucent.</summary>
public sealed class FpsToggleGroup : Component
{
    const float kUnselectedAlpha = 0.6f;

    [Field] List<Toggle> mToggles = [];

    /// <summary>Raised with the index of the toggle that was switched on.</summary>
    public event Action<int>? Chosen;

    protected override void OnCreated()
    {
        foreach (var (index, toggle) in mToggles.Index()) toggle.Changed += isOn => OnChanged(index, isOn);
    }

    public void EnableToggleAt(int index)
    {
        if (index < mToggles.Count) mToggles[index].IsOn = true;
    }

    void OnChanged(int index, bool isOn)
    {
        foreach (var toggle in mToggles) toggle.Node.GetBelow<Label>()!.Alpha = toggle.IsOn ? 1 : kUnselectedAlpha;
        if (isOn) Chosen?.Invoke(index);
    }
}
