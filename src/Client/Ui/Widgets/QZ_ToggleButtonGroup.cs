namespace Client;

/// <summary>Group of buttons of which only one can be held at a time. The others ignore touches meanwhile.</summary>
public sealed class QZ_ToggleButtonGroup : Component
{
    readonly HashSet<Button> mButtonsInGroup = [];

    protected override void OnDisabled()
    {
        OnButtonReleasedInGroup();
        mButtonsInGroup.Clear();
    }

    public void AddButtonToGroup(Button button) => mButtonsInGroup.Add(button);

    public void OnButtonPressedInGroup(Button button)
    {
        foreach (var member in mButtonsInGroup) member.Touchable = member == button;
    }

    public void OnButtonReleasedInGroup()
    {
        foreach (var member in mButtonsInGroup) member.Touchable = true;
    }
}
