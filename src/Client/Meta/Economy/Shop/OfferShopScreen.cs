using QZ_MiniTasks;

namespace Client;

/// <summary>The shop: a street of stalls that scrolls sideways, and tabs that lead to its parts.</summary>
public sealed class OfferShopScreen : PopUp, IListSource
{
    const string kBaseScreen = "Shop_Screen";
    const float kScrollTime = 0.4f, kMargin = 36, kRiseTime = 0.25f, kRiseInterval = 0.05f, kRiseHeight = 300, kRefreshInterval = 5;

    /// <summary>Fraction of the visible width. The stall at this position determines the selected tab.</summary>
    const float kFocus = 0.3f;

    [Field] CustomButtonView m_backButton = null!;
    [Field] TabGroup m_tabGroup = null!;
    [Field] List<Node> m_tabTags = [];
    [Field] Node m_loader = null!;
    [Field] ScrollList m_scrollView = null!;
    [Field] GroupItemRowScript m_GroupTemplate = null!;

    List<ItemInfoData> shop_data = [];
    ShopTab? _startTab;
    Action<bool>? m_callBack;
    string baseScreen = "";
    double mNextRefresh;
    bool isScrolling, mIsLoading, mMustLoadAgain;

    /// <summary>Space between the screen's left edge and the stall to which the street scrolls, as a fraction of the visible width.</summary>
    float Margin => kMargin / m_scrollView.ViewSize;

    static GameSettingsConfig Settings => GameSettingsManager.ConfigDetails;
    static IBattlePassManager Passes => GameManager.GetInstance().BattlePassManager;
    static IOfferManager? Offers => GameManager.GetInstance().GameOfferManager;

    /// <summary>Opens the shop. If the shop is already open, only scrolls to the tab.</summary>
    /// <param name="tab">Type of the tab, from <see cref="ShopStreet"/>; null to begin at the first stall.</param>
    /// <param name="onLeft">Called with false when the player goes back from the shop. Ignored if the shop is already open.</param>
    /// <param name="baseScreen">Name of the base screen to set when the player goes back from the shop.</param>
    public static void Open(string? tab = null, Action<bool>? onLeft = null, string baseScreen = "")
    {
        var start = tab == null ? null : Settings.GetShopTab(tab);
        if (start != null && UIManager.Instance.IsOpen(ScreenId.StarShopScreen)) GameActionManager.OfferScreenAction.ShowTab?.Invoke(start);
        else UIManager.Instance.QueuePush(ScreenId.StarShopScreen, new() { ["tabName"] = start, ["callback"] = onLeft, ["bscrn"] = baseScreen });
    }

    public override void OnSetup() => m_backButton.Init(text: "", AudioClipHandler.ClickBack, OnBackButtonPressed);

    public override void OnPush(Data data)
    {
        PushFinished();
        data.TryGet("tabName", out _startTab);
        data.TryGet("callback", out m_callBack);
        data.TryGet("bscrn", out string? screen);
        baseScreen = screen ?? "";
        m_tabGroup.Init((index, _) => OnTabChanged(index));
        m_scrollView.Source = this;
        PurchaseManager.Instance.RequestIAPProductData();
        QZPopUpManager.Instance?.HideEmoteWheel();
        InitializeUI(isFirst: true).Forget();
    }

    public override void OnPop() => PopFinished();
    public override void OnFocus() => UIManager.Instance.SetBaseScreen(kBaseScreen);

    protected override void OnEnabled()
    {
        GameActionManager.OfferScreenAction.RefreshOfferPack += RefreshOffer;
        GameActionManager.OfferScreenAction.ShowTab += ShowTab;
        m_scrollView.Changed += OnScrollValueChanged;
        Texts.Changed += m_scrollView.RefreshCells;
        PurchaseManager.OnProductsRetrieved += OnProductsRetrieved;
        Passes.OnBattlePassFetched += OnSeasonBegan;
        Schedule(RefreshIfOld, after: 1, every: 1);
    }

    protected override void OnDisabled()
    {
        GameActionManager.OfferScreenAction.RefreshOfferPack -= RefreshOffer;
        GameActionManager.OfferScreenAction.ShowTab -= ShowTab;
        m_scrollView.Changed -= OnScrollValueChanged;
        Texts.Changed -= m_scrollView.RefreshCells;
        PurchaseManager.OnProductsRetrieved -= OnProductsRetrieved;
        Passes.OnBattlePassFetched -= OnSeasonBegan;
        Unschedule(RefreshIfOld);
    }

    public int GetNumberOfCells(ScrollList list) => shop_data.Count;
    public float GetCellViewSize(ScrollList list, int dataIndex) => m_GroupTemplate.WidthOf(shop_data[dataIndex]);

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex) => m_GroupTemplate.SetOfferRow(list, shop_data[dataIndex]);

    /// <summary>Called when the products of the pretend store are known, so that the stalls can show their prices.</summary>
    void OnProductsRetrieved() => m_scrollView.RefreshCells();

    void RefreshOffer() => InitializeUI(isFirst: false).Forget();

    /// <summary>Called when another season pass becomes the current one. Loads the shop again, as it may still sell the previous pass.</summary>
    void OnSeasonBegan(BattlePass pass) => RefreshOffer();

    /// <summary>Scrolls to a tab. If the shop has just been opened and is still loading, it will begin at that tab.</summary>
    void ShowTab(ShopTab tab)
    {
        if (m_loader.Active) _startTab = tab;
        else ScrollTo(tab.Type);
    }

    /// <summary>Fetches the offers and builds the street of stalls. If this is already in progress, it is repeated once afterwards.</summary>
    async Task InitializeUI(bool isFirst, bool refreshTimers = false)
    {
        if (mIsLoading)
        {
            mMustLoadAgain = true;
            return;
        }
        mMustLoadAgain = false;
        mIsLoading = true;
        m_loader.Active = isFirst;
        // The CrateManager keeps the result. The stall of the daily crate asks it whether the player can still reset the crate.
        bool fetchesCrateResets = isFirst || refreshTimers;
        var crateResetsFetched = fetchesCrateResets ? GameManager.GetInstance().CrateManager!.FetchResetTimerPurchaseTask() : Task.CompletedTask;
        if (Offers is { } offers) await Task.WhenAll(offers.RefreshOffers(refreshOfferTimers: refreshTimers), crateResetsFetched).For(this);
        mIsLoading = false;
        m_loader.Active = false;
        shop_data = ShopStreet.Build();
        // 0 is the start of the street; null keeps the position.
        m_scrollView.Reload(factor: isFirst ? 0 : null);
        UpdateTabs();
        if (isFirst) ShowStreet();
        if (mMustLoadAgain) await InitializeUI(isFirst: false);
    }

    /// <summary>Shows the street at the requested tab. The stalls rise from the ground.</summary>
    void ShowStreet()
    {
        string tab = _startTab?.Type ?? shop_data.FirstOrDefault()?.Tab ?? "";
        int stall = GetScrollIndex(tab);
        if (stall > 0) m_scrollView.JumpTo(stall, Margin);
        Select(tab);
        Run(RaiseStalls());
    }

    System.Collections.IEnumerator RaiseStalls()
    {
        // If the list has only just been shown, its stalls are made in the next frame.
        yield return null;
        for (int i = m_scrollView.First; i <= m_scrollView.Last; i++)
        {
            if (m_scrollView.CellAt(i)?.Node.Children is not [var building, ..]) continue;
            float height = building.Position.Y;
            building.Position = building.Position with { Y = height - kRiseHeight };
            float delay = (i - m_scrollView.First) * kRiseInterval;
            building.MoveTo(x: null, height, kRiseTime).After(delay).With(Ease.OutBack);
        }
    }

    /// <summary>Shows a tag on each tab where something can be claimed, and hides the tabs without a stall in the street.</summary>
    void UpdateTabs()
    {
        for (int i = 0; i < m_tabTags.Count; i++) m_tabTags[i].Active = Settings.GetShopTab(i) is { } tab && ShopStreet.HasNews(tab.Type);
        for (int i = 0; i < m_tabGroup.GetTabCount(); i++)
        {
            bool hasStall = Settings.GetShopTab(i) is { } tab && GetScrollIndex(tab.Type) >= 0;
            m_tabGroup.ShowTab(i, hasStall);
        }
    }

    void OnTabChanged(int index)
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickDefault);
        if (Settings.GetShopTab(index) is { } tab) ShowTab(tab);
    }

    void ScrollTo(string tab)
    {
        int stall = GetScrollIndex(tab);
        if (stall < 0) return;
        isScrolling = true;
        Select(tab);
        m_scrollView.JumpTo(stall, Margin, time: kScrollTime, done: () => isScrolling = false);
    }

    /// <summary>Called when the street has been scrolled. Selects the tab of the stall in focus.</summary>
    void OnScrollValueChanged(Vector2 place)
    {
        if (isScrolling || shop_data.Count == 0) return;
        float focus = m_scrollView.Offset + m_scrollView.ViewSize * kFocus;
        Select(shop_data[StallAt(focus)].Tab);
    }

    int StallAt(float position)
    {
        // The list's padding before the first stall is as wide as the margin.
        float end = kMargin;
        for (int stall = 0; stall < shop_data.Count - 1; stall++)
        {
            end += GetCellViewSize(m_scrollView, stall) + m_scrollView.Spacing;
            if (end >= position) return stall;
        }
        return shop_data.Count - 1;
    }

    void Select(string tab) => m_tabGroup.SelectTab(Settings.GetShopTab(tab)?.index ?? 0, raiseCallback: false);
    int GetScrollIndex(string tab) => shop_data.FindIndex(stall => stall.Tab == tab);

    /// <summary>Fetches the offers again if one has ended or can be claimed again.</summary>
    void RefreshIfOld()
    {
        if (mIsLoading || Clock.AppNow < mNextRefresh || Offers is not { IsOld: true }) return;
        mNextRefresh = Clock.AppNow + kRefreshInterval;
        InitializeUI(isFirst: false, refreshTimers: true).Forget();
    }

    void OnBackButtonPressed()
    {
        UIManager.Instance.SetBaseScreen(baseScreen);
        GameActionManager.Notification.NotificationUpdate?.Invoke(Quorrels.UI.Screens.NotificationType.Shop);
        m_callBack?.Invoke(false);
        if (UIManager.Instance.IsOpen(ScreenId.HomeScreenId)) Fader.ChangeBehind(Leave);
        else Leave();
    }

    void Leave()
    {
        UIManager.Instance.CloseScreenById(id.name);
        // The screens behind the shop update themselves, since the player may have bought something.
        GameActionManager.OfferScreenAction.CheckForNotification?.Invoke();
        GameActionManager.StarInfoScreen.UpdateStar?.Invoke();
        GameActionManager.OfferScreenAction.RefreshOfferPack?.Invoke();
    }
}
