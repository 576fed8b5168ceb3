/*
 * Drives one selectable row: user changes reach OnToggleValueChanged through the toggle's event,
 * while code sets the state silently and restyles the label itself. InitializedToggle supplies the
 * callback and id that later changes are reported with, and the event is subscribed only while the
 * row is enabled.
 */
using QZ_MiniTasks;

namespace Client;

/// <summary>Base class for the rows of a list from which the player selects one. Reports changes together with the id of the row.</summary>
public abstract class ChoiceRow : Component
{
    [Field] protected Toggle mToggle = null!;
    [Field] Label mToggleLabel = null!;
    [Field] Color mDefaultLabelColor = Color.White;
    [Field] Color mSelectedLabelColor = Color.White;

    Action<bool, int>? OnToggleValueChangedAC;
    /// <summary>
    /// Stays -1 until InitializedToggle assigns the caller's id.
    /// </summary>
    int mToggleId = -1;

    protected override void OnEnabled() => mToggle.Changed += OnToggleValueChanged;
    protected override void OnDisabled() => mToggle.Changed -= OnToggleValueChanged;

    public void InitializedToggle(string label, ToggleGroup toggleGroup, bool isSelected, Action<bool, int> onValueChanged, int toggleId)
    {
        mToggle.Group = toggleGroup;
        SelectToggleWithoutNotify(isSelected);
        OnToggleValueChangedAC = onValueChanged;
        mToggleId = toggleId;
        UpdateLabel(label);
    }

    public int GetToggleId() => mToggleId;

    public void UpdateLabel(string label) => mToggleLabel.Text = label;

    public void SelectToggleWithoutNotify(bool isSelected)
    {
        // The silent change raises no event, so the label colour has to be set here as well.
        mToggle.SetSilently(isSelected);
        SetSelectUnSelectedUI(isSelected);
    }

    protected virtual void SetSelectUnSelectedUI(bool isSelected) => mToggleLabel.Color = isSelected ? mSelectedLabelColor : mDefaultLabelColor;

    void OnToggleValueChanged(bool isSelected)
    {
        // Only selection clicks; a deselected row still recolours and reports false.
        if (isSelected) QZ_SoundManager.Instance.PlayButtonClickClip();
        SetSelectUnSelectedUI(isSelected);
        OnToggleValueChangedAC?.Invoke(isSelected, mToggleId);
    }
}
