/*
 * Shows one option in a row whose toggle and range buttons are both optional. An overload of
 * InitailizeGameSettingRow fills the row and stores the option and a callback; until then, updates
 * do nothing. Edits by the player go to that callback, while changes to the room's settings or
 * host arrive through the events of GamePlaySettingManager and make the row read its values again.
 */
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>Shows one option of the match settings and its value.</summary>
public sealed class GameSettingScrollItem : Component
{
    [Field] Label mHdrText = null!;
    [Field] Label mDescText = null!;
    [Field] Image mSettingIcon = null!;
    [Field] Graphic mBorder = null!;
    [Field] Node mDisabledBg = null!;
    [Field] Toggle? mToggle;
    [Field] QZRangeUpdateBtn? m_rangeOptions;
    [Field] Label m_defaultTxt = null!;

    Action<QZGameSettingItem, bool>? OnToggleValueChangedAc;
    Action<QZGameSettingItem, float>? OnRangeValueUpdated;

    public QZGameSettingItem? CurrentGameSettingItem { get; private set; }

    protected override void OnCreated() => mToggle?.Changed += OnToggled;

    /// <summary>
    /// The manager's events are static, so a row that stayed subscribed would be kept alive and
    /// updated while disabled. OnDisabled must undo exactly what is added here.
    /// </summary>
    protected override void OnEnabled()
    {
        GamePlaySettingManager.OnGameConfigChanged += UpdateRowUI;
        GamePlaySettingManager.OnHostChanged += OnHostChanged;
    }

    protected override void OnDisabled()
    {
        GamePlaySettingManager.OnGameConfigChanged -= UpdateRowUI;
        GamePlaySettingManager.OnHostChanged -= OnHostChanged;
    }

    public void InitailizeGameSettingRow(QZGameSettingItem item, Color borderColor,
        Action<QZGameSettingItem, bool> onChanged, bool currentValue, bool isUsingDefaultSetting)
    {
        OnToggleValueChangedAc = onChanged;
        // Set silently so that showing the value isn't reported as an edit by the player.
        mToggle?.SetSilently(currentValue);
        Describe(item, borderColor, isUsingDefaultSetting);
    }

    public void InitailizeGameSettingRow(QZGameSettingItem item, Color borderColor,
        Action<QZGameSettingItem, float> onChanged, float currentValue, bool isUsingDefaultSetting)
    {
        OnRangeValueUpdated = onChanged;
        // Worked out here because the buttons need it now, before Describe stores the item and
        // applies the same state again.
        SetRangeUpdateBtnDetail(item, currentValue, canEdit: GamePlaySettingManager.CanEdit(item.GameSettingOption, isUsingDefaultSetting));
        Describe(item, borderColor, isUsingDefaultSetting);
    }

    /// <summary>Updates the value, the default value, and whether the player can change the option.</summary>
    public void UpdateRowUI()
    {
        if (CurrentGameSettingItem is not { } item) return;
        mToggle?.SetSilently(GamePlaySettingManager.GetBooleanMatchConfigValueFor(item.GameSettingOption));
        m_rangeOptions?.SetRangeValueText(GamePlaySettingManager.GetMatchConfigValueFor(item.GameSettingOption));
        SetUIBasedOnPlayerRole(HostChoices.Current.IsDefault);
        SetDefaultValueDetails(item);
    }

    public void SetUIBasedOnPlayerRole(bool isUsingDefaultSetting)
    {
        if (CurrentGameSettingItem is not { } item) return;
        var game = GameManager.GetInstance();
        bool canEdit = GamePlaySettingManager.CanEdit(item.GameSettingOption, isUsingDefaultSetting);
        mToggle?.Interactable = canEdit;
        m_rangeOptions?.DisableorEnableControlButtons(canEdit);
        // In a public room nobody can change the option, but only the host sees it without the dark cover.
        bool isLockedInPrivateRoom = !canEdit && !game.IsPublic();
        // A host in a private room with the defaults on can't edit, so the row is covered, except
        // the one for eRecommendedSetting, which CanEdit lets through.
        mDisabledBg.Active = !game.GameData.IsHost() || isLockedInPrivateRoom;
    }

    /// <summary>Shows the default value of the option if it is known and the settings are custom.</summary>
    public void SetDefaultValueDetails(QZGameSettingItem item)
    {
        string text = "";
        // Only null counts as unknown: a default of 0 is shown, for instance as OFF for a toggle.
        if (!HostChoices.Current.IsDefault && GamePlaySettingManager.GetDefaultMatchConfigValueFor(item.GameSettingOption) is { } value)
            text = $"{QZ_UI_Screen_Strings.DEFAULT}: {GamePlaySettingManager.GetSettingValueTextFor(item, value)}";
        m_defaultTxt.Text = text;
    }

    void SetRangeUpdateBtnDetail(QZGameSettingItem item, float value, bool canEdit)
    {
        QZRangeUpdateBtnDetail detail;
        if (item.ValueType == GameSettingValueUpdateType.eDropDown)
        {
            // The value of a drop-down is an index into the names.
            var names = item.DropDownValuesForSelectedMode;
            // Three names give the indices 0 to 2, one step apart.
            detail = new(IncrementStep: 1, MinValue: 0, MaxValue: names.Count - 1, Report, Report, RangeTextValues: names);
        }
        else detail = new(item.IncrementStep, item.MinValue, item.MaxValue, Report, Report, item.ConcatText);
        m_rangeOptions?.Initialize(detail, value, canEdit, disableBg: false, item.GameSettingOption);

        // Serves both buttons, the one that increases the value and the one that decreases it.
        void Report(float newValue) => OnRangeValueUpdated?.Invoke(item, newValue);
    }

    void Describe(QZGameSettingItem item, Color borderColor, bool isUsingDefaultSetting)
    {
        // Stored first, because SetUIBasedOnPlayerRole reads it: with null it would return at
        // once, and on a reused row it would judge the previous option.
        CurrentGameSettingItem = item;
        mHdrText.Text = item.SettingHdr.ToUpperInvariant();
        mDescText.Text = item.SettingDesc;
        mSettingIcon.Sprite = QZGameSettingDetails.GetInstance().GetInfoIconFor(item.InfoIcon);
        mBorder.Color = borderColor;
        SetUIBasedOnPlayerRole(isUsingDefaultSetting);
        SetDefaultValueDetails(item);
    }

    void OnToggled(bool isOn)
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        if (CurrentGameSettingItem is { } item) OnToggleValueChangedAc?.Invoke(item, isOn);
    }

    void OnHostChanged(Player? host)
    {
        // Who may edit depends on who is host, so the row is worked out again; without a host it
        // stays as it is.
        if (host != null) UpdateRowUI();
    }
}
