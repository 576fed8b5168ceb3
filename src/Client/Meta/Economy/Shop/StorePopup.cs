using QZ_MiniTasks;

namespace Client;

public enum StoreTab
{
    eGold,
    eGems,
}

/// <summary>A small shop that only sells gold and gems.</summary>
/// <remarks>Unused: players buy gold and gems in <see cref="OfferShopScreen"/>.</remarks>
public sealed class StorePopup : PopUp
{
    [Field] Button m_backButton = null!;
    [Field] TabGroup m_tabGroup = null!;
    [Field] StoreItemScrollView mShelves = null!;

    /// <param name="currency">The currency that the player lacks.</param>
    public static Task Open(string currency) => UIManager.Instance.Show(ScreenId.StorePopupId, new() { ["tabName"] = currency });

    public override void OnSetup() => m_backButton.Tapped += () => UIManager.Instance.CloseScreenById(id.name);

    public override void OnPush(Data data)
    {
        m_tabGroup.Init((index, _) => OnTabChanged((StoreTab)index));
        data.TryGet("tabName", out string? currency);
        Run(ShowStorePopup(currency));
        PushFinished();
    }

    public override void OnPop() => PopFinished();

    /// <summary>Selects a tab once the tabs have registered with their group, which they do in their first frame.</summary>
    /// <param name="tab">The currency that the tab sells; null for gold.</param>
    System.Collections.IEnumerator ShowStorePopup(string? tab)
    {
        while (m_tabGroup.GetTabCount() == 0) yield return null;
        // By now, at least one tab has registered. A frame later, all have.
        yield return null;
        SelectTab(MapGameElementCurrencyToStoreTab(tab));
    }

    static StoreTab MapGameElementCurrencyToStoreTab(string? currencyType) =>
        currencyType == GameElementCurrencyType.Gem ? StoreTab.eGems : StoreTab.eGold;

    void SelectTab(StoreTab tab) => m_tabGroup.SelectTab((int)tab);

    void OnTabChanged(StoreTab tab)
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickDefault);
        string currency = tab == StoreTab.eGems ? GameElementCurrencyType.Gem : GameElementCurrencyType.Gold;
        mShelves.LoadScrollView(currency, missing => SelectTab(MapGameElementCurrencyToStoreTab(missing)));
    }
}
