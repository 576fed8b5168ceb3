using Client;
using Protocol.Rooms;
using QZ_MiniTasks;
using Quorrels.UI;
using Tarsel.Analytics;
using static Client.QZ_UI_Screen_Strings;

namespace QZ_UIScreens;

/// <summary>Shows all game events, each as a television.</summary>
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
        var banner = LeaderboardData.GetBannerDisplayArgs(eventDetail?.eventCustomData?.WinnerData);
        if (string.IsNullOrEmpty(banner.url)) return;
        // The settings of the event contain either a web address or the id of a leaderboard.
        if (!Uri.TryCreate(banner.url, UriKind.Absolute, out _)) LeaderBoardScreen.OpenOfEvent(eventDetail!, banner.url);
        else if (SystemMessagePopup.IsWebAddress(banner.url))
        {
            var question = banner with { header = ALERT, message = OUT_OF_APP_ALERT };
            QZPopUpManager.Instance?.ShowDownloadableBGView(AlertViewArgs.GetAlertViewArgs(question) with
            {
                posBtnTxt = YES,
                onPosBtnClicked = () => TarselNativeAlertUtils.ShowWebView(banner.url),
            });
        }
    }

    void OnBackBtnClicked()
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickBack);
        UIManager.Instance.QueuePush(previousScreenId ?? ScreenId.GameOptionScreenId, shouldHideCurrentScreen: true);
    }
}
