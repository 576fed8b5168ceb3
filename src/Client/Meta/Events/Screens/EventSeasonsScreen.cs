using Client;
using Protocol.Rooms;
using QZ_MiniTasks;
using Quorrels.UI;
using Tarsel.Analytics;
using static Client.QZ_UI_Screen_Strings;

namespace QZ_UIScreens;

/// <summary>Shows all game events as cards that look like televisions.</summary>
public sealed class EventSeasonsScreen : PopUp, IListSource
{
    const string kData = "data";
    const float kCardWidth = 550, kSwitchOnInterval = 0.06f;

    [Field] Button mBackScreenBtn = null!;
    [Field] Label m_screenHdrText = null!;
    [Field] ScrollList m_scrollView = null!;
    [Field] Template mCard = null!;
    [Field] Node mNothing = null!;

    List<GameEventEntryDetail> mGameEventEntryDetailList = [];
    PopUp.Id? previousScreenId;
    bool mHasSwitchedOn;

    static GameEventManager? Events => GameEventManager.GetInstance();

    /// <param name="previous">Screen that opens when the player leaves this one; null for the game options.</param>
    public static void Open(PopUp.Id? previous) =>
        UIManager.Instance.QueuePush(
            ScreenId.EventSeasonsScreenId, new() { [kData] = new EventScreenInputData { PreviousScreenId = previous } }, shouldHideCurrentScreen: true);

    public override void OnSetup()
    {
        QZ_SoundManager.Instance.PlayBgClip();
        m_screenHdrText.Text = ScriptLocalization.Get("SELECT EVENT");
        mBackScreenBtn.Tapped += OnBackBtnClicked;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        QZGameAnalyticsDataHandler.SetCurrentMatchType(QZGameOptions.eQuickPlay);
        QZGameAnalyticsDataHandler.SetCurrentMatchJoinType(GameJoinType.Quick_Play);
        previousScreenId = data.TryGet(kData, out EventScreenInputData? input) ? input?.PreviousScreenId : null;
        QZ_SoundManager.Instance.PlayAudioClip("Remote_Press");
        LoadData(scrollPosition: 0);
        // Cards that only come into view later are already switched on.
        Schedule(() => mHasSwitchedOn = true, after: 1);
        if (Events is { IsOutdated: true } outdated) outdated.FetchGameEventsAndDetails(fetchCached: false).Forget();
    }

    public override void OnPop() => PopFinished();

    // Events can start or end while the screen is open.
    protected override void OnEnabled()
    {
        QZ_GameEventHandler.Instance().OnTimerEndForGameEvent += OnEventsChanged;
        if (Events is { } events) events.OnGameEventsFetch += OnEventsChanged;
    }

    protected override void OnDisabled()
    {
        QZ_GameEventHandler.Instance().OnTimerEndForGameEvent -= OnEventsChanged;
        if (Events is { } events) events.OnGameEventsFetch -= OnEventsChanged;
    }

    public int GetNumberOfCells(ScrollList list) => mGameEventEntryDetailList.Count;
    public float GetCellViewSize(ScrollList list, int dataIndex) => kCardWidth;

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        var card = (EventSeasonCard)list.GetCell(mCard);
        card.InitailizeEventCard(mGameEventEntryDetailList[dataIndex], OnCardClick, btnText: "", dataIndex);
        if (!mHasSwitchedOn) card.SwitchOn(dataIndex * kSwitchOnInterval);
        return card;
    }

    void OnEventsChanged(List<GameEventEntryDetail>? events) => LoadData(scrollPosition: null);

    /// <param name="scrollPosition">Null to keep the current position.</param>
    void LoadData(float? scrollPosition)
    {
        mGameEventEntryDetailList = Events?.GetGameEventEntryDetails(VLConstants.ClientGameId) ?? [];
        mNothing.Active = mGameEventEntryDetailList.Count == 0;
        // The list loads a new source by itself.
        if (m_scrollView.Source == null) m_scrollView.Source = this;
        else m_scrollView.Reload(scrollPosition);
    }

    void OnCardClick(bool isAvaiable, string cardId, int map)
    {
        if (!isAvaiable)
        {
            CheckForPrevoiusSeasonWinnerDetails(mGameEventEntryDetailList.Find(detail => detail.eventEntry?.Id == cardId));
            return;
        }
        GameMapDownloader.LoadMap((GameMap)map, isLoaded =>
        {
            // Even if no loading screen is open, this keeps the last frame in the window until the next screen has its images.
            UIManager.Instance.PopLoadingScreen();
            if (!this.IsAlive()) return;
            if (isLoaded) EventSeasonDetailScreen.Open(cardId, listLeadsBackTo: previousScreenId);
            else QZPopUpManager.Instance?.ShowNotice(ScriptLocalization.Get("Failed to download game"));
        });
    }

    /// <summary>Shows the winners of an event on its leaderboard, or on a web page after asking the player.</summary>
    static void CheckForPrevoiusSeasonWinnerDetails(GameEventEntryDetail? eventDetail)
    {
        if (eventDetail is null) return;
        var banner = LeaderboardData.GetBannerDisplayArgs(eventDetail.eventCustomData?.WinnerData);
        // The settings of the event contain either a web address or the id of a leaderboard.
        if (banner.url is not { Length: > 0 } addressOrId) return;
        bool isAddress = Uri.TryCreate(addressOrId, UriKind.Absolute, out _);
        if (!isAddress) LeaderBoardScreen.OpenOfEvent(eventDetail, addressOrId);
        // Addresses that aren't web addresses could start a program, and are ignored.
        else if (SystemMessagePopup.IsWebAddress(addressOrId)) AskToOpenPage(banner, addressOrId);
    }

    static void AskToOpenPage(BannerDisplayArgs banner, string address) =>
        QZPopUpManager.Instance?.ShowDownloadableBGView(AlertViewArgs.GetAlertViewArgs(banner) with
        {
            header = ALERT,
            message = OUT_OF_APP_ALERT,
            posBtnTxt = YES,
            onPosBtnClicked = () => TarselNativeAlertUtils.ShowWebView(address),
        });

    void OnBackBtnClicked()
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickBack);
        UIManager.Instance.QueuePush(previousScreenId ?? ScreenId.GameOptionScreenId, shouldHideCurrentScreen: true);
    }
}
