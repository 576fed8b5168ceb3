namespace Client;

/// <summary>List of the options on one tab of the match settings.</summary>
public sealed class QZBaseGamePlaySettingListView : Component, IListSource
{
    const float kRowHeight = 230;

    [Field] ScrollList m_scrollView = null!;
    [Field] Template m_settingRowPrefab = null!;

    readonly List<GamePlaySettingRowData> mviewData = [];
    QZSettingType mSettingTpe;

    public void InitBase(QZSettingType type)
    {
        mSettingTpe = type;
        LoadScrollView(shouldClear: true);
    }

    public void LoadScrollView(bool shouldClear)
    {
        if (shouldClear) mviewData.Clear();
        var rows = QZGamePlaySettingDetail.GetInstance().GamePlaySettingDetails.GetPositiveRoleSetting(mSettingTpe);
        mviewData.AddRange(rows.Select(row => new GamePlaySettingRowData(row, sectionIndex: 0)));
        m_scrollView.Source = this;
        m_scrollView.Reload(factor: 0);
    }

    public int GetNumberOfCells(ScrollList list) => mviewData.Count;
    public float GetCellViewSize(ScrollList list, int dataIndex) => kRowHeight;

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        var row = (QZGamePlaySettingRow)list.GetCell(m_settingRowPrefab);
        row.SetRowData(mviewData[dataIndex].ItemDetail, OnToggleValueChanged, OnRangeButtonTapped);
        // Every list cell stores its data, although nothing reads the data of this one.
        row.SetData(mviewData[dataIndex]);
        return row;
    }

    // A switch has no value, and an option with a value has no switch.
    static void OnToggleValueChanged(QZGameSettingItem item, bool isOn) => GamePlaySettingManager.ChangeByHost(item.GameSettingOption, value: 0, isOn);
    static void OnRangeButtonTapped(QZGameSettingItem item, float value) =>
        GamePlaySettingManager.ChangeByHost(item.GameSettingOption, value, isOn: false);
}
