using QZ_MiniTasks;

namespace Client;

public enum StoreTab
{
    eGold,
    eGems,
}

/// <summary>Gold and gems without the street around them, three packs to a shelf.</summary>
public sealed class StorePopup : PopUp, IListSource
{
    const int kNumberOfTilesInARow = 3;
    const float kRowHeight = 378;

    [Field] Button m_backButton = null!;
    [Field] TabGroup m_tabGroup = null!;
    [Field] ScrollList mShelves = null!;
    [Field] Template mRow = null!;

    List<StoreTileDetail[]> mRows = [];

    string Currency => m_tabGroup.GetSelectedTabIndex() == (int)StoreTab.eGems ? GameElementCurrencyType.Gem : GameElementCurrencyType.Gold;

    /// <param name="currency">What the player is short of.</param>
    public static Task Open(string currency) => UIManager.Instance.Show(ScreenId.StorePopupId, new() { ["tabName"] = currency });

    public override void OnSetup() => m_backButton.Tapped += () => UIManager.Instance.CloseScreenById(id.name);

    public override void OnPush(Data data)
    {
        mShelves.Source = this;
        m_tabGroup.Init((_, _) => OnTabChanged());
        Run(Fill(data.TryGet("tabName", out string? currency) ? currency : null));
        PushFinished();
    }

    public override void OnPop() => PopFinished();

    public int GetNumberOfCells(ScrollList list) => mRows.Count;
    public float GetCellViewSize(ScrollList list, int dataIndex) => kRowHeight;

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        var row = (StoreHorizontalRow)list.GetCell(mRow);
        row.SetRowData(mRows[dataIndex], Currency, SelectTab);
        return row;
    }

    /// <summary>The tabs join their strip in their first frame.</summary>
    System.Collections.IEnumerator Fill(string? currency)
    {
        while (m_tabGroup.GetTabCount() == 0) yield return null;
        yield return null;
        SelectTab(currency);
    }

    void SelectTab(string? currency) => m_tabGroup.SelectTab((int)(currency == GameElementCurrencyType.Gem ? StoreTab.eGems : StoreTab.eGold));

    void OnTabChanged()
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickDefault);
        mRows = [.. ShopStreet.Packs(Currency).Chunk(kNumberOfTilesInARow)];
        mShelves.Reload(0);
    }
}
