using QZ_MiniTasks;

namespace Client;

/// <summary>The market street: everything that is for sale, stall beside stall, and four tabs that lead along it.</summary>
public sealed class OfferShopScreen : PopUp, IListSource
{
    const string kBaseScreen = "Shop_Screen";
    const float kGlide = 0.4f, kBefore = 36, kRise = 0.25f, kRiseEvery = 0.05f, kRiseFrom = 300, kAsksAgainAfter = 5;

    /// <summary>What stands under this part of the street's width is what the player looks at.</summary>
    const float kLooksAt = 0.3f;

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
    double mNextLook;
    bool isScrolling, mIsLoading, mMustLoadAgain;

    float Margin => kBefore / m_scrollView.ViewSize;

    static GameSettingsConfig Settings => GameSettingsManager.ConfigDetails;
    static IBattlePassManager Passes => GameManager.GetInstance().BattlePassManager;
    static IOfferManager? Offers => GameManager.GetInstance().GameOfferManager;

    /// <summary>An open shop only turns there.</summary>
    /// <param name="tab">A part of the <see cref="ShopStreet"/>; without it the player begins at the first stall.</param>
    /// <param name="onLeft">Called when he goes back.</param>
    /// <param name="baseScreen">What counts as the screen he is on afterwards.</param>
    public static void Open(string? tab = null, Action<bool>? onLeft = null, string baseScreen = "")
    {
        var start = tab == null ? null : Settings.GetShopTab(tab);
        if (start != null && UIManager.Instance.IsOpen(ScreenId.StarShopScreen)) GameActionManager.OfferScreenAction.ShowTab?.Invoke(start);
        else UIManager.Instance.QueuePush(ScreenId.StarShopScreen, new() { ["tabName"] = start, ["callback"] = onLeft, ["bscrn"] = baseScreen });
    }

    public override void OnSetup() => m_backButton.Init("", AudioClipHandler.ClickBack, OnBackButtonPressed);

    public override void OnPush(Data data)
    {
        PushFinished();
        data.TryGet("tabName", out _startTab);
        data.TryGet("callback", out m_callBack);
        baseScreen = data.TryGet("bscrn", out string? screen) ? screen ?? "" : "";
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
        Schedule(WatchOffers, 1, 1);
    }

    protected override void OnDisabled()
    {
        GameActionManager.OfferScreenAction.RefreshOfferPack -= RefreshOffer;
        GameActionManager.OfferScreenAction.ShowTab -= ShowTab;
        m_scrollView.Changed -= OnScrollValueChanged;
        Texts.Changed -= m_scrollView.RefreshCells;
        PurchaseManager.OnProductsRetrieved -= OnProductsRetrieved;
        Passes.OnBattlePassFetched -= OnSeasonBegan;
        Unschedule(WatchOffers);
    }

    public int GetNumberOfCells(ScrollList list) => shop_data.Count;
    public float GetCellViewSize(ScrollList list, int dataIndex) => m_GroupTemplate.WidthOf(shop_data[dataIndex]);

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex) => m_GroupTemplate.SetOfferRow(list, shop_data[dataIndex]);

    /// <summary>What costs dollars has its price now.</summary>
    void OnProductsRetrieved() => m_scrollView.RefreshCells();

    void RefreshOffer() => InitializeUI(isFirst: false).Forget();

    /// <summary>The booth of the one before sells nothing any more.</summary>
    void OnSeasonBegan(BattlePass pass) => RefreshOffer();

    /// <summary>While the street is still on its way, it will open there.</summary>
    void ShowTab(ShopTab tab)
    {
        if (m_loader.Active) _startTab = tab;
        else GlideTo(tab.Type);
    }

    /// <summary>One load at a time; what is asked for meanwhile is done once, afterwards.</summary>
    async Task InitializeUI(bool isFirst, bool refreshTimers = false)
    {
        mMustLoadAgain = mIsLoading;
        if (mIsLoading) return;
        mIsLoading = true;
        m_loader.Active = isFirst;
        var resetsLeft = isFirst || refreshTimers ? GameManager.GetInstance().CrateManager!.FetchResetTimerPurchaseTask() : Task.CompletedTask;
        if (Offers is { } offers) await Task.WhenAll(offers.RefreshOffers(refreshOfferTimers: refreshTimers), resetsLeft).For(this);
        mIsLoading = false;
        m_loader.Active = false;
        shop_data = ShopStreet.Build();
        m_scrollView.Reload(isFirst ? 0 : null);
        ShowTags();
        if (isFirst) OpenStreet();
        if (mMustLoadAgain) await InitializeUI(isFirst: false);
    }

    /// <summary>The stalls pop up from the boards, where the player wants to go.</summary>
    void OpenStreet()
    {
        string tab = _startTab?.Type ?? shop_data.FirstOrDefault()?.Tab ?? "";
        int first = GetScrollIndex(tab);
        if (first > 0) m_scrollView.JumpTo(first, Margin);
        Select(tab);
        Run(Rise());
    }

    System.Collections.IEnumerator Rise()
    {
        yield return null;
        for (int i = m_scrollView.First; i <= m_scrollView.Last; i++)
        {
            if (m_scrollView.CellAt(i)?.Node.Children is not [var building, ..]) continue;
            float place = building.Position.Y;
            building.Position = building.Position with { Y = place - kRiseFrom };
            building.MoveTo(null, place, kRise).After((i - m_scrollView.First) * kRiseEvery).With(Ease.OutBack);
        }
    }

    void ShowTags()
    {
        for (int i = 0; i < m_tabTags.Count; i++) m_tabTags[i].Active = Settings.GetShopTab(i) is { } tab && ShopStreet.HasNews(tab.Type);
        for (int i = 0; i < m_tabGroup.GetTabCount(); i++) m_tabGroup.ShowTab(i, Settings.GetShopTab(i) is { } tab && GetScrollIndex(tab.Type) >= 0);
    }

    void OnTabChanged(int index)
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickDefault);
        if (Settings.GetShopTab(index) is { } tab) ShowTab(tab);
    }

    void GlideTo(string tab)
    {
        int place = GetScrollIndex(tab);
        if (place < 0) return;
        isScrolling = true;
        Select(tab);
        m_scrollView.JumpTo(place, Margin, time: kGlide, done: () => isScrolling = false);
    }

    /// <summary>The tabs follow the street.</summary>
    void OnScrollValueChanged(Vector2 place)
    {
        if (isScrolling || shop_data.Count == 0) return;
        float looksAt = m_scrollView.Offset + m_scrollView.ViewSize * kLooksAt, end = kBefore;
        int stall = 0;
        while (stall < shop_data.Count - 1 && (end += GetCellViewSize(m_scrollView, stall) + m_scrollView.Spacing) < looksAt) stall++;
        Select(shop_data[stall].Tab);
    }

    void Select(string tab) => m_tabGroup.SelectTab(Settings.GetShopTab(tab)?.index ?? 0, raiseCallback: false);
    int GetScrollIndex(string tab) => shop_data.FindIndex(stall => stall.Tab == tab);

    /// <summary>When an offer runs out, or can be taken again, the street is built anew.</summary>
    void WatchOffers()
    {
        if (mIsLoading || Clock.AppNow < mNextLook || Offers is not { IsOld: true }) return;
        mNextLook = Clock.AppNow + kAsksAgainAfter;
        InitializeUI(isFirst: false, refreshTimers: true).Forget();
    }

    void OnBackButtonPressed()
    {
        UIManager.Instance.SetBaseScreen(baseScreen);
        GameActionManager.Notification.NotificationUpdate?.Invoke(Quorrels.UI.Screens.NotificationType.Shop);
        m_callBack?.Invoke(false);
        if (UIManager.Instance.IsOpen(ScreenId.HomeScreenId)) Fader.Behind(Leave);
        else Leave();
    }

    void Leave()
    {
        UIManager.Instance.CloseScreenById(id.name);
        GameActionManager.OfferScreenAction.CheckForNotification?.Invoke();
        GameActionManager.StarInfoScreen.UpdateStar?.Invoke();
        GameActionManager.OfferScreenAction.RefreshOfferPack?.Invoke();
    }
}
