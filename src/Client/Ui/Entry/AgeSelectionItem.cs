using QZ_MiniTasks;

namespace Client;

/// <summary>One age group to choose.</summary>
public sealed class AgeSelectionItem : Component
{
    [Field] Color mDefaultLabelColor = Color.White;
    [Field] Color mSelectedLabelColor = Color.White;
    [Field] Color mDefaultBGColor = Color.White;
    [Field] Color mSelectedBGColor = Color.White;
    [Field] Toggle mToggle = null!;
    [Field] Graphic mToggleBg = null!;
    [Field] Label mToggleLabel = null!;
    Action<bool, int>? OnToggleValueChangedAC;
    int mToggleId = -1;

    protected override void OnEnabled() => mToggle.Changed += OnToggleValueChanged;

    protected override void OnDisabled() => mToggle.Changed -= OnToggleValueChanged;

    public void InitializedToggle(string label, ToggleGroup toggleGroup, Action<bool, int> onValueChanged, int toggleId)
    {
        mToggle.Group = toggleGroup;
        mToggle.SetSilently(false);
        SetSelectUnSelectedUI(false);
        (OnToggleValueChangedAC, mToggleId) = (onValueChanged, toggleId);
        mToggleLabel.Text = label;
    }

    public int GetToggleId() => mToggleId;

    public void SelectToggle(bool isSelected) => mToggle.IsOn = isSelected;

    public void OnToggleValueChanged(bool isSelected)
    {
        if (isSelected) QZ_SoundManager.Instance.PlayButtonClickClip();
        SetSelectUnSelectedUI(isSelected);
        OnToggleValueChangedAC?.Invoke(isSelected, mToggleId);
    }

    public void SetSelectUnSelectedUI(bool isSelected)
    {
        mToggleBg.Color = isSelected ? mSelectedBGColor : mDefaultBGColor;
        mToggleLabel.Color = isSelected ? mSelectedLabelColor : mDefaultLabelColor;
    }
}
