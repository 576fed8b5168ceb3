/*
 * Extends the shared row with a background whose colour follows the selection, and offers a
 * shorter setup for rows that start unselected.
 */
namespace Client;

/// <summary>A row for one age group in the list.</summary>
public sealed class AgeSelectionItem : ChoiceRow
{
    [Field] Graphic mToggleBg = null!;
    [Field] Color mDefaultBGColor = Color.White;
    [Field] Color mSelectedBGColor = Color.White;

    public void InitializedToggle(string label, ToggleGroup toggleGroup, Action<bool, int> onValueChanged, int toggleId) =>
        InitializedToggle(label, toggleGroup, isSelected: false, onValueChanged, toggleId);

    public void SelectToggle(bool isSelected) => mToggle.IsOn = isSelected;

    protected override void SetSelectUnSelectedUI(bool isSelected)
    {
        // The background comes on top of what the base row shows, so the base call has to stay.
        base.SetSelectUnSelectedUI(isSelected);
        mToggleBg.Color = isSelected ? mSelectedBGColor : mDefaultBGColor;
    }
}
