/*
 * Fills a list row with cells: SetRowData looks up the definition of each option, makes a cell
 * from the toggle or range template and hands it the current value from GamePlaySettingManager.
 * The callbacks go straight to the cells, so the row itself changes no setting.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>A row of the match settings. Creates the right kind of cell for each of its options.</summary>
public sealed class QZGamePlaySettingRow : BaseCellView
{
    [Field] Template m_toggleRowCellViewPrefab = null!;
    [Field] Template m_rangeRowCellViewPrefab = null!;
    [Field] Node m_rowHolder = null!;

    public void SetRowData(GamePlaySettingInfo[] items, Action<QZGameSettingItem, bool> onToggleValueChanged,
        Action<QZGameSettingItem, float> onRangeButtonTapped)
    {
        // A row can be filled more than once, and without this the cells of its earlier options
        // would stay beside the new ones.
        foreach (var old in m_rowHolder.Children) old.Destroy();
        bool isUsingDefaultSetting = HostChoices.Current.IsDefault;
        foreach (var entry in items)
        {
            // Skips an option without a definition, or with a type number that the enum doesn't
            // define, which would otherwise get a range cell.
            if (QZGameSettingDetails.GetInstance().GetSettingDetailFor(entry.SettingId) is not { } item || !Enum.IsDefined(item.ValueType)) continue;
            bool isToggle = item.ValueType == GameSettingValueUpdateType.eToggle;
            var template = isToggle ? m_toggleRowCellViewPrefab : m_rangeRowCellViewPrefab;
            var cell = template.Make(m_rowHolder).Get<GameSettingScrollItem>()!;
            cell.Node.Name = entry.SettingId.ToString();
            var color = QZ_UtilityClass.GetColorFromHexa(entry.BorderColor);
            if (isToggle)
            {
                bool isOn = GamePlaySettingManager.GetBooleanMatchConfigValueFor(entry.SettingId);
                cell.InitailizeGameSettingRow(item, color, onToggleValueChanged, isOn, isUsingDefaultSetting);
            }
            else
            {
                float value = GamePlaySettingManager.GetMatchConfigValueFor(entry.SettingId);
                cell.InitailizeGameSettingRow(item, color, onRangeButtonTapped, value, isUsingDefaultSetting);
            }
        }
    }
}
