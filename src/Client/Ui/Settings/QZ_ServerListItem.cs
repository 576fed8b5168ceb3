using QZ_MiniTasks;

namespace Client;

/// <summary>One region in the list of servers.</summary>
public sealed class QZ_ServerListItem : Component
{
    [Field] Toggle mToggle = null!;
    [Field] Label mToggleLabel = null!;
    [Field] Color mDefaultLabelColor;
    [Field] Color mSelectedLabelColor;

    Action<bool, int>? OnToggleValueChangedAC;
    int mToggleId = -1;

    protected override void OnEnabled() => mToggle.Changed += OnToggleValueChanged;
    protected override void OnDisabled() => mToggle.Changed -= OnToggleValueChanged;

    public void InitializedToggle(string label, ToggleGroup toggleGroup, bool isSelected, Action<bool, int> onValueChanged, int toggleId)
    {
        mToggle.Group = toggleGroup;
        SelectToggleWithoutNotify(isSelected);
        (OnToggleValueChangedAC, mToggleId) = (onValueChanged, toggleId);
        UpdateLabel(label);
    }

    public void OnToggleValueChanged(bool isSelected)
    {
        if (isSelected) QZ_SoundManager.Instance.PlayButtonClickClip();
        SetSelectUnSelectedUI(isSelected);
        OnToggleValueChangedAC?.Invoke(isSelected, mToggleId);
    }

    public void SelectToggleWithoutNotify(bool isSelected)
    {
        mToggle.SetSilently(isSelected);
        SetSelectUnSelectedUI(isSelected);
    }

    public void SetSelectUnSelectedUI(bool isSelected) => mToggleLabel.Color = isSelected ? mSelectedLabelColor : mDefaultLabelColor;
    public void UpdateLabel(string label) => mToggleLabel.Text = label;
    public int GetToggleId() => mToggleId;
}
