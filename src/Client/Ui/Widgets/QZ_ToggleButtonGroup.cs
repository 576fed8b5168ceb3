namespace Client;

/// <summary>While one of its buttons is held, the others take no touches.</summary>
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
