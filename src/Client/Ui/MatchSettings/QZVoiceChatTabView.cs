/*
 * Builds one row for each voice chat value that the selected mode offers. InitializeVoiceChatTab
 * stores the values and only then reloads the scroll list, which asks this class for the count,
 * the height and the rows, all from the stored values. While the tab is enabled, a change of the
 * game config runs this again. A chosen row reports its index to GamePlaySettingManager, and the
 * same index tells which row is the current choice.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>The tab where the host chooses who can use the voice chat, and when.</summary>
public sealed class QZVoiceChatTabView : Component, IListSource
{
    const float kRowHeight = 134;

    [Field] Template m_voiceDropDownRow = null!;
    [Field] ScrollList m_scrollView = null!;
    [Field] List<Sprite> m_murderMystryIcons = [];
    [Field] List<Sprite> m_hideSeekIcons = [];
    [Field] List<Sprite> m_copsAndRobberIcons = [];
    [Field] ToggleGroup m_toggleGroup = null!;

    List<QZSettingDropDownValue> mviewData = [];

    protected override void OnEnabled() => GamePlaySettingManager.OnGameConfigChanged += InitializeVoiceChatTab;
    protected override void OnDisabled() => GamePlaySettingManager.OnGameConfigChanged -= InitializeVoiceChatTab;

    public void InitializeVoiceChatTab()
    {
        mviewData = QZGameSettingDetails.GetInstance().GetSettingDetailFor(GameSettingOption.eVoiceChat)?.DropDownValueForSelectedMode ?? [];
        m_scrollView.Source = this;
        m_scrollView.Reload(factor: 0); // from the first row
    }

    public int GetNumberOfCells(ScrollList list) => mviewData.Count;
    public float GetCellViewSize(ScrollList list, int dataIndex) => kRowHeight;

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        var value = mviewData[dataIndex];
        var row = (QZVoiceChatToggle)list.GetCell(m_voiceDropDownRow);
        row.InitializedToggle(ScriptLocalization.Get(value.DropDownValue), ScriptLocalization.Get(value.DropDownValueDesc), GetVoiceChatIcon(dataIndex),
            m_toggleGroup, IsCurrentOptionSelected(value.DropDownValue), OnVoiceChatOptionUpdated, dataIndex);
        return row;
    }

    Sprite? GetVoiceChatIcon(int dataIndex)
    {
        var icons = HostChoices.Current.Mode switch
        {
            GameMode.COPS_N_ROBBERS => m_copsAndRobberIcons,
            GameMode.HIDE_N_SEEK => m_hideSeekIcons,
            _ => m_murderMystryIcons,
        };
        // Icons belong to values by position, so the lists must keep the order of the values. A
        // position without an icon gives null.
        return icons.ElementAtOrDefault(dataIndex);
    }

    bool IsCurrentOptionSelected(string option)
    {
        // The config holds an index into the stored values: 2 means the third one. For -1 or an
        // index past the end, no row is selected.
        int current = (int)GamePlaySettingManager.GetMatchConfigValueFor(GameSettingOption.eVoiceChat);
        return mviewData.ElementAtOrDefault(current)?.DropDownValue == option;
    }

    /// <summary>
    /// Only a row that turns on is passed on, so the row that loses the selection doesn't change
    /// the setting.
    /// </summary>
    static void OnVoiceChatOptionUpdated(bool isSelected, int index)
    {
        // `isOn` is only for switches, and this option has several values.
        if (isSelected) GamePlaySettingManager.ChangeByHost(GameSettingOption.eVoiceChat, index, isOn: false);
    }
}
