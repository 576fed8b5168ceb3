/*
 * Shows one country as a toggle in a list that reuses its cells. InitializeToggle binds the cell
 * to a row; after that, a change of the toggle reaches OnToggleValueChanged, which updates the
 * look and passes the state and the row's id to the list's callback. SetSilently raises no event,
 * so code that uses it has to update the look through Show. Disabling ends the listening, so a
 * cell must be initialized again before it reports taps.
 */
using QZ_MiniTasks;

namespace Client;

/// <summary>One country in the list of countries.</summary>
public sealed class CountryFlagCellView : BaseCellView
{
    [Field] Color m_defaultLabelColor = Color.White;
    [Field] Color m_selectedLabelColor = Color.White;
    [Field] Toggle m_toggle = null!;
    [Field] Graphic m_toggleBg = null!;
    [Field] Label m_toggleLabel = null!;
    [Field] Image m_toggleIcon = null!;
    Action<bool, int>? OnToggleValueChangedAC;
    int mToggleId = -1;

    protected override void OnDisabled() => m_toggle.Changed -= OnToggleValueChanged;

    public void InitializeToggle(string label, Sprite? icon, ToggleGroup toggleGroup, bool isSelected, Action<bool, int> onValueChanged, int toggleId)
    {
        Node.Name = label;
        // The cell may be bound again without having been disabled; a handler that was still
        // attached would then treat one tap as two.
        m_toggle.Changed -= OnToggleValueChanged;
        // A reused cell leaves the group first, since selecting it there would deselect another country.
        m_toggle.Group = null;
        SelectToggleWithoutNotify(isSelected);
        m_toggle.Group = toggleGroup;
        m_toggle.Changed += OnToggleValueChanged;
        OnToggleValueChangedAC = onValueChanged;
        mToggleId = toggleId;
        UpdateLabel(label);
        SetFlagIcon(icon);
    }

    public int GetToggleId() => mToggleId;

    public void SelectToggle(bool isSelected) => m_toggle.IsOn = isSelected;

    public void SelectToggleWithoutNotify(bool isSelected)
    {
        m_toggle.SetSilently(isSelected);
        Show(isSelected);
    }

    public void UpdateLabel(string text) => m_toggleLabel.Text = text;

    public void SetFlagIcon(Sprite? icon)
    {
        // A null keeps the present sprite, so the cell can be bound before its flag has loaded.
        if (icon != null) m_toggleIcon.Sprite = icon;
    }

    void OnToggleValueChanged(bool isSelected)
    {
        // Tapping the selected country again confirms the choice instead of clearing it.
        if (!isSelected && m_toggle.Group is { Chosen: null })
        {
            // The local value changes too, so the sound, the look and the callback below treat the
            // tap as a selection.
            isSelected = true;
            m_toggle.SetSilently(true);
        }
        if (isSelected) QZ_SoundManager.Instance.PlayButtonClickClip();
        Show(isSelected);
        OnToggleValueChangedAC?.Invoke(isSelected, mToggleId);
    }

    void Show(bool isSelected)
    {
        m_toggleBg.Node.Active = isSelected;
        m_toggleLabel.Bold = isSelected;
        m_toggleLabel.Color = isSelected ? m_selectedLabelColor : m_defaultLabelColor;
    }
}
