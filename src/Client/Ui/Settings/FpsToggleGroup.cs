namespace Client;

/// <summary>The frame rates side by side; the name of one that is not chosen is pale.</summary>
public sealed class FpsToggleGroup : Component
{
    const float kPale = 0.6f;

    [Field] List<Toggle> mToggles = [];

    /// <summary>Gets the place of the one that was switched on.</summary>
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
        foreach (var toggle in mToggles) toggle.Node.GetBelow<Label>()!.Alpha = toggle.IsOn ? 1 : kPale;
        if (isOn) Chosen?.Invoke(index);
    }
}
