using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>
/// Lists the options of all modes with their current values. Changes have no effect. Not in use: only the scene with sample widgets shows this list.
/// </summary>
public sealed class QZ_GameSettingScreen : Component
{
    [Field] Node mScrollItemParent = null!;
    [Field] ScrollView mScrollRect = null!;
    [Field] Template mScrollItemPrefab_Toggle = null!;
    [Field] Template mScrollItemPrefab_Range = null!;
    [Field] Template mScrollItemPrefab_DropDown = null!;
    [Field] Template mScrollItemPrefab_RecommedSetting = null!;

    readonly List<GameSettingScrollItem> mRowItems = [];

    protected override void OnEnabled()
    {
        var items = QZGameSettingDetails.GetInstance().GameSettingDetails ?? [];
        foreach (var item in items)
        {
            var row = TemplateOf(item).Make(mScrollItemParent).Get<GameSettingScrollItem>()!;
            row.Node.Name = item.GameSettingOption.ToString();
            Fill(row, item, isLast: item == items[^1]);
            mRowItems.Add(row);
        }
    }

    protected override void OnDisabled()
    {
        foreach (var row in mRowItems) row.Node.Destroy();
        mRowItems.Clear();
    }

    Template TemplateOf(QZGameSettingItem item) => item switch
    {
        { GameSettingOption: GameSettingOption.eRecommendedSetting } => mScrollItemPrefab_RecommedSetting,
        { ValueType: GameSettingValueUpdateType.eToggle } => mScrollItemPrefab_Toggle,
        { ValueType: GameSettingValueUpdateType.eDropDown } => mScrollItemPrefab_DropDown,
        _ => mScrollItemPrefab_Range,
    };

    void Fill(GameSettingScrollItem row, QZGameSettingItem item, bool isLast)
    {
        bool isDefault = HostChoices.Current.IsDefault;
        float value = GamePlaySettingManager.GetMatchConfigValueFor(item.GameSettingOption);
        bool isSwitch = item.ValueType == GameSettingValueUpdateType.eToggle;
        if (isSwitch) row.InitailizeGameSettingRow(item, borderColor: Color.White, OnToggleValueChanged, value == 1, isDefault);
        else row.InitailizeGameSettingRow(item, borderColor: Color.White, (_, _) => { }, value, isDefault);
        if (row.Node.GetBelow<QZExpandableDropDown>(includeInactive: true) is not { } dropDown) return;
        // A choice that isn't set yet has the value -1.
        int selected = Math.Max(0, (int)value);
        // The last row expands below the visible part of the list, which then scrolls to the end.
        Action<bool>? onOpened = isLast ? OnDropdownOpened : null;
        dropDown.InitializeDropDown(item.DropDownOptions, selected, shouldCloseOnOptionChoose: true, onOpened, onValueChanged: null);
    }

    /// <summary>Called when a switch is tapped. If it is the one for the defaults, all rows show the actual values again.</summary>
    void OnToggleValueChanged(QZGameSettingItem item, bool isOn)
    {
        if (item.GameSettingOption == GameSettingOption.eRecommendedSetting) mRowItems.ForEach(row => row.UpdateRowUI());
    }

    void OnDropdownOpened(bool isOpen)
    {
        if (isOpen) Run(ScrollToEnd());
    }

    IEnumerator ScrollToEnd()
    {
        yield return Wait.FrameEnd;
        // The scroll position is counted from the lower left.
        mScrollRect.Place = Vector2.Zero;
    }
}
