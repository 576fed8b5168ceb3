using System.Collections;
using Client;
using QZ_MiniTasks;
using Quorrels.UI;
using Quorrels.UI.Screens;
using static Client.QZ_UI_Screen_Strings;

namespace QZ_UIScreens;

/// <summary>Shows the global leaderboards, those of the season pass, or that of an event.</summary>
public sealed class LeaderBoardScreen : PopUp, IListSource
{
    const string kAllTimeId = "tournamentId", kWeeklyId = "weeklyId", kSeason = "eventDeeplink", kBaseScreen = "bscrn", kEvent = "data", kTutorial = "ftue";
    const int _mRecordsPerPage = 100, kPodiumSize = 3, kLockedRows = 5;
    const float kRowHeight = 108, kMarkedRowHeight = 208, kMoreRowHeight = 110, kEndRowHeight = 10,
        kFlipInterval = 0.03f, kFlipTime = 0.15f, kFxDelay = 0.5f, kFxTime = 4;

    /// <summary>
    /// Seconds before the leaderboard is loaded again after its time is up, since the server may still be in the last second of the old round.
    /// </summary>
    const float kReloadDelay = 1.5f;

    [Field] Button mBackBtn = null!;
    [Field] Label mHeader = null!;
    [Field] ScrollList mList = null!;
    [Field] Template mRow = null!;
    [Field] Template mMoreRow = null!;
    [Field] Template mEndRow = null!;
    [Field] LeaderBoardRowItem mMyRow = null!;
    [Field] Node mState = null!;
    [Field] Label mStateText = null!;
    [Field] Node mResets = null!;
    [Field] EventCountDownTimer mTimer = null!;
    [Field] QZ_ToggleSwitchWithText mSwitch = null!;

    [Field] List<Node> mPlainDress = [];
    [Field] List<Node> mSeasonDress = [];
    [Field] Panel mCase = null!;
    [Field] Label mSeasonHeader = null!;
    [Field] List<Skeleton> mWinners = [];
    [Field] List<string> mWinnerClips = [];
    [Field] Node mLock = null!;
    [Field] Label mLockText = null!;
    [Field] Label mSeasonInfo = null!;
    [Field] Skeleton mCharacter = null!;
    [Field] Image mCharacterImage = null!;
    [Field] Image mSeasonIcon = null!;
    [Field] Sprite mCurrentEventIcon = null!;
    [Field] Button mRewardsBtn = null!;
    [Field] Label mRewardsText = null!;
    [Field] Button mActivateBtn = null!;
    [Field] Button mCurrentEventBtn = null!;
    [Field] Label mCurrentEventText = null!;
    [Field] Button mPreviousEventBtn = null!;
    [Field] Label mPreviousEventText = null!;
    [Field] Button mPreviousGlobalBtn = null!;
    [Field] Label mPreviousGlobalText = null!;
    [Field] Node mGoldenFx = null!;
    [Field] Button mInfoBtn = null!;
    [Field] LeaderboardTutorial mTutorial = null!;

    readonly List<VLLeaderboardEntry> _leaderboardEntries = [];
    string _globalTournamentId = "", _weeklyTournamentId = "", _currentLeaderboardId = "", qualifyTxt = "", rewardLink = "", baseScreen = "";
    int _currentPageNumber, mLoadId;
    bool _mHasMoreRecordsToShow, showEventLeaderBaord, showLastGlobelLeaderBaord, mIsFetching;

    /// <summary>True if the screen opened with the season's leaderboard. The back button then closes it instead of showing the global leaderboard.</summary>
    bool eventDeeplink;

    /// <summary>False for the leaderboard of the last season, which is open to everybody. This season's is locked without the golden pass.</summary>
    bool showmyInfo = true;

    /// <summary>True if the screen of the season pass was closed after the purchase of the golden pass. <see cref="Close"/> opens it again.</summary>
    bool isPurchase;

    LeaderBoardScreenTab mTab;
    VLLeaderboardEntry? _myEntry;
    Routine? fxCoroutine;

    /// <summary>The event whose leaderboard is shown; null for the global leaderboards and those of the season.</summary>
    GameEventEntryDetail? _eventDetail;

    /// <summary>True for the two current global leaderboards, and for that of an event.</summary>
    bool IsInGlobalView => !showEventLeaderBaord && !showLastGlobelLeaderBaord;

    static GameManager Game => GameManager.GetInstance();
    static GameSettingsConfig Settings => GameSettingsManager.ConfigDetails;
    static BattlePass? Pass => Game.EventLeaderboard ? Game.BattlePassManager.Current : null;
    static EventLeaderBoardCustomData? currentdata => Pass?.Data.CurrentLbCustomData;
    static EventLeaderBoardCustomData? lastdata => Pass?.Data.LastLbCustomData;
    static EventLeaderBoardCustomData? lastGlobaldata => Pass?.Data.LastGlobleLbCustomData;

    /// <param name="ofSeason">True to begin with the leaderboard of the season pass.</param>
    /// <param name="baseScreen">Analytics name of the menu that the player comes from, and returns to.</param>
    public static void Open(bool ofSeason, string baseScreen) => ScreenButton.Open(ScreenId.EventLeaderBoardScreenId, hideCurrent: false, new()
    {
        [kAllTimeId] = Settings.GlobalLeaderBoardAllId,
        [kWeeklyId] = Settings.GlobalLeaderBoardWeeklyId,
        [kSeason] = ofSeason,
        [kBaseScreen] = baseScreen,
    });

    /// <summary>Opens the leaderboard of an event above the current screen.</summary>
    /// <param name="leaderboardId">Id of another leaderboard to show instead, such as that of the winners; null for the event's own.</param>
    public static void OpenOfEvent(GameEventEntryDetail detail, string? leaderboardId = null) =>
        UIManager.Instance.QueuePush(ScreenId.EventLeaderBoardScreenId, new()
        {
            [kEvent] = new EventScreenInputData { EventEntryDetails = [detail], Id = leaderboardId ?? detail.eventEntry!.TournamentId },
        });

    public override void OnSetup()
    {
        mBackBtn.Tapped += OnBackButtonTap;
        mCurrentEventBtn.WhenPressed(() => OnEventButtonClick(isCurrentEvent: true));
        // This button leads from the current season to the last one, and back.
        mPreviousEventBtn.WhenPressed(() => OnEventButtonClick(isCurrentEvent: !showmyInfo));
        mPreviousGlobalBtn.WhenPressed(OnLastGlobelLb);
        mInfoBtn.WhenPressed(OnInfoButtonTap);
        mRewardsBtn.WhenPressed(ShowBattlePassReward);
        mActivateBtn.WhenPressed(ShowBattlePassPopup);
        mTimer.Ended = ReloadSoon;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        QZ_SoundManager.Instance.PlayBgClip();
        Closed += MenuMusic.EndSeason;
        if (data.TryGet(kEvent, out EventScreenInputData? input) && input?.EventEntryDetails.FirstOrDefault() is { eventEntry: { } entry } detail)
        {
            _eventDetail = detail;
            ShowPlain(ScriptLocalization.Get(entry.Title), input.Id, isSwitchable: false);
            return;
        }
        _globalTournamentId = data.Get<string>(kAllTimeId)!;
        _weeklyTournamentId = data.Get<string>(kWeeklyId)!;
        data.TryGet(kBaseScreen, out string? screen);
        baseScreen = screen ?? "";
        data.TryGet(kSeason, out bool ofSeason);
        eventDeeplink = ofSeason;
        if (ofSeason)
        {
            // Opens the season's leaderboard once the season pass is loaded, or the global one if the season has none.
            SetEventButtons(eventCall: true).Forget();
        }
        else
        {
            // The global leaderboard is shown at once. Only the buttons that lead to other ones wait for the season pass.
            SetEventButtons(eventCall: false).Forget();
            InitializeScreenWithData();
        }
        if (data.TryGet(kTutorial, out bool isTaught) && isTaught) mTutorial.PlayFtue(isFreeTier: !Game.BattlePassManager.IsGoldPassUser);
    }

    public override void OnPop() => PopFinished();

    protected override void OnEnabled() => GameActionManager.PumblePassUIAction.UpdateBattlePassBtnOnPurchase += BattlePassCallback;
    protected override void OnDisabled() => GameActionManager.PumblePassUIAction.UpdateBattlePassBtnOnPurchase -= BattlePassCallback;

    public override void OnFocus()
    {
        if (_eventDetail == null) UIManager.Instance.SetBaseScreen("Leaderboard_Screen");
    }

    /// <summary>
    /// Number of players, and one more for the row below them, which loads the next page or ends the list. While the leaderboard is locked, it has so few rows
    /// that it can't be scrolled.
    /// </summary>
    public int GetNumberOfCells(ScrollList list)
    {
        int players = _leaderboardEntries.Count;
        if (players == 0) return 0;
        return mLock.Active ? Math.Min(kLockedRows, players) : players + 1;
    }

    public float GetCellViewSize(ScrollList list, int dataIndex)
    {
        if (dataIndex == _leaderboardEntries.Count) return _mHasMoreRecordsToShow ? kMoreRowHeight : kEndRowHeight;
        return IsMarked(dataIndex) ? kMarkedRowHeight : kRowHeight;
    }

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        if (dataIndex == _leaderboardEntries.Count)
        {
            if (!_mHasMoreRecordsToShow) return list.GetCell(mEndRow);
            var more = (SeeMoreRow)list.GetCell(mMoreRow);
            more.OnTapped = OnSeeMoreRowClicked;
            return more;
        }
        var row = (LeaderBoardRowItem)list.GetCell(mRow);
        var entry = _leaderboardEntries[dataIndex];
        row.InitialiseRow(entry, VLSDKManager.IsMe(entry.PlayerId), IsMarked(dataIndex) ? qualifyTxt : null, showEventLeaderBaord);
        return row;
    }

    /// <summary>Whether there is a mark below a row. In the season's leaderboards, it marks the end of the podium and of the qualifying zone.</summary>
    bool IsMarked(int row) => showEventLeaderBaord && (row + 1 == kPodiumSize || row + 1 == Settings.EventLeaderboardWinZone);

    void InitializeScreenWithData()
    {
        mTab = LeaderBoardScreenTab.AllTime;
        ShowPlain(GLOBAL_RANK, _globalTournamentId, isSwitchable: true);
        string allTime = ScriptLocalization.Get(Settings.GlobalLeaderBoardAllName);
        string weekly = ScriptLocalization.Get(Settings.GlobalLeaderBoardWeeklyName);
        mSwitch.InitializeToggle(allTime, weekly, OnTabSwitch, initialState: true);
    }

    void OnTabSwitch(bool isAllTime)
    {
        var tab = isAllTime ? LeaderBoardScreenTab.AllTime : LeaderBoardScreenTab.Weekly;
        if (tab == mTab) return;
        mTab = tab;
        mInfoBtn.Node.Active = isAllTime && Settings.ShowGlobleLeadeboardTimer;
        _currentLeaderboardId = isAllTime ? _globalTournamentId : _weeklyTournamentId;
        LoadData();
    }

    /// <summary>Loads the season pass if necessary. Then shows the buttons that lead to its leaderboards, or opens one of these at once.</summary>
    /// <param name="eventCall">True to open the season's leaderboard at once, or the global one if there is none.</param>
    async Task SetEventButtons(bool eventCall)
    {
        if (Pass == null) await Game.BattlePassManager.FetchCurrentBattlePass(fetchCached: false).For(this);
        if (!eventCall) ShowSeasonButtons(areVisible: IsInGlobalView);
        else if (currentdata != null) OnEventButtonClick(isCurrentEvent: true);
        else
        {
            eventDeeplink = false;
            InitializeScreenWithData();
        }
    }

    /// <summary>Shows or hides the buttons that lead to this season's leaderboard and to the last global one.</summary>
    void ShowSeasonButtons(bool areVisible)
    {
        Show(mCurrentEventBtn, mCurrentEventText, areVisible ? currentdata : null);
        Show(mPreviousGlobalBtn, mPreviousGlobalText, areVisible ? lastGlobaldata : null);
    }

    static void Show(Button button, Label text, EventLeaderBoardCustomData? settings)
    {
        button.Node.Active = settings is { Id.Length: > 0 };
        text.Text = ScriptLocalization.Get(settings?.ButtonText ?? "").ToUpperInvariant();
    }

    void OnLastGlobelLb()
    {
        if (lastGlobaldata is not { } data) return;
        ShowPlain(ScriptLocalization.Get(data.Header), data.Id, isSwitchable: false);
        // Set last, since ShowPlain resets it.
        showLastGlobelLeaderBaord = true;
    }

    /// <summary>Shows a global leaderboard or that of an event.</summary>
    /// <param name="isSwitchable">Whether to show the switch between the two global leaderboards.</param>
    void ShowPlain(string header, string leaderboardId, bool isSwitchable)
    {
        showEventLeaderBaord = false;
        showLastGlobelLeaderBaord = false;
        showmyInfo = true;
        SetUpLook(header, leaderboardId);
        mSwitch.Node.Active = isSwitchable;
        mInfoBtn.Node.Active = isSwitchable && Settings.ShowGlobleLeadeboardTimer;
        ShowSeasonButtons(areVisible: isSwitchable);
        LoadData();
    }

    static void OnInfoButtonTap() => SeasonCompletePopupScript.Open().Forget();

    void OnEventButtonClick(bool isCurrentEvent)
    {
        var data = isCurrentEvent ? currentdata : lastdata;
        if (data == null) return;
        MenuMusic.PlaySeason();
        showEventLeaderBaord = true;
        showLastGlobelLeaderBaord = false;
        showmyInfo = isCurrentEvent;
        SetUpLook(ScriptLocalization.Get(data.Title), data.Id);
        mInfoBtn.Node.Active = false;
        SetEventInfo(data);
        Show(mPreviousEventBtn, mPreviousEventText, isCurrentEvent ? lastdata : currentdata);
        LoadData();
    }

    void SetEventInfo(EventLeaderBoardCustomData data)
    {
        if (data.CurrentEvent) mSeasonIcon.Sprite = mCurrentEventIcon;
        else IconManager.Instance.DownloadAndSetIconSprite(data.IconUrl, mSeasonIcon);
        mSeasonHeader.Text = ScriptLocalization.Get(data.Header).ToUpperInvariant();
        mSeasonInfo.Text = ScriptLocalization.Get(data.desc);
        mLockText.Text = ScriptLocalization.Get(data.UnlockTxt);
        mRewardsText.Text = ScriptLocalization.Get(data.RewardButtonText).ToUpperInvariant();
        rewardLink = data.RewardButtonActionUrl;
        qualifyTxt = data.QualifyTxt;
        mActivateBtn.Node.Active = !Game.BattlePassManager.IsGoldPassUser;
        if (data.ShowHero) ShowCharacter(data);
    }

    /// <summary>Shows the hero of the season, or an image if the leaderboard is about another character.</summary>
    void ShowCharacter(EventLeaderBoardCustomData data)
    {
        bool isHero = Game.HeroManager?.BuildHeroConfigWithHeroId(data.HeroId) != null;
        mCharacter.Node.Active = isHero;
        mCharacterImage.Node.Active = false;
        if (isHero)
        {
            var hero = Game.HeroManager!.BuildPlayerHero(data.HeroId, skinId: "", itemInventory: null);
            AvatarManager.Instance.ShowHero(hero, mCharacter, "store_idle", loop: true).Forget();
        }
        else IconManager.Instance.DownloadAndSetIconSprite(data.CharUrl, mCharacterImage, isLoaded =>
        {
            if (this.IsAlive()) mCharacterImage.Node.Active = isLoaded;
        });
    }

    void SetUpLook(string header, string leaderboardId)
    {
        _currentLeaderboardId = leaderboardId;
        mHeader.Text = header.ToUpperInvariant();
        mCase.Style = showEventLeaderBaord ? "primary" : "danger";
        foreach (var part in mPlainDress) part.Active = !showEventLeaderBaord;
        foreach (var part in mSeasonDress) part.Active = showEventLeaderBaord;
    }

    void ReloadSoon() => Schedule(LoadData, kReloadDelay);

    /// <summary>Empties the screen, then loads the first page of the current leaderboard.</summary>
    void LoadData()
    {
        mLoadId++;
        _leaderboardEntries.Clear();
        _currentPageNumber = 0;
        _mHasMoreRecordsToShow = false;
        _myEntry = null;
        mList.Source = this;
        mList.Reload(factor: 0);
        mMyRow.Node.Active = mResets.Active = mLock.Active = false;
        foreach (var winner in mWinners) winner.Node.Active = false;
        if (Device.Network == Network.None) SetLoadingOrEmptyState(CHECK_CONNECTION_MSG);
        else FetchLeaderBoardDetails().Forget();
    }

    async Task FetchLeaderBoardDetails()
    {
        int loadId = mLoadId;
        mIsFetching = true;
        if (_currentPageNumber == 0) SetLoadingOrEmptyState(LOADING + "...");
        var answer = new TaskCompletionSource<VLAPIResponse<VLLeaderboardReply>>();
        VLSDKManager.Instance.FetchLatestLeaderboard(_currentLeaderboardId, _currentPageNumber + 1, _mRecordsPerPage, answer.SetResult);
        var reply = await answer.Task.For(this);
        // The player may have opened another leaderboard in the meantime, and even returned to this one.
        if (loadId != mLoadId) return;
        mIsFetching = false;
        if (reply.Response is not { } page)
        {
            ShowLoadError(reply.StatusMessage);
            return;
        }
        _currentPageNumber++;
        _myEntry = page.MyLeaderboardEntry;
        // First, since the lock determines how many rows the list has.
        ShowOwnRow(page.EndTime);
        LoadDetailsIntoScroll(page.Standings);
    }

    /// <summary>Shows that a page couldn't be loaded: in place of the rows, or in a toast if there are already some.</summary>
    void ShowLoadError(string message)
    {
        if (_currentPageNumber == 0) SetLoadingOrEmptyState(Device.Network == Network.None ? CHECK_CONNECTION_MSG : NO_STATS_AVAILABLE);
        else ToastMessageHandler.Instance?.ShowToastmessage(string.IsNullOrEmpty(message) ? ErrorMessages.GENERIC_ERROR_MESSAGE : message);
    }

    void LoadDetailsIntoScroll(List<VLLeaderboardEntry> allEntries)
    {
        _mHasMoreRecordsToShow = allEntries.Count == _mRecordsPerPage;
        _leaderboardEntries.AddRange(allEntries);
        SetLoadingOrEmptyState(_leaderboardEntries.Count == 0 ? NO_STATS_AVAILABLE : null);
        if (_currentPageNumber == 1) LoadInitialSetOfData();
        else mList.Reload();
    }

    void LoadInitialSetOfData()
    {
        mList.Reload(factor: 0); // from the first row
        ShowWinners();
        QZ_SoundManager.Instance.PlayAudioClip("Card_Flip");
        Run(FlipIn());
    }

    /// <summary>Shows the player's own row, the time left, and the lock on this season's leaderboard for players without the golden pass.</summary>
    void ShowOwnRow(long endTime)
    {
        mMyRow.Node.Active = _myEntry != null;
        if (_myEntry != null) mMyRow.InitialiseRow(_myEntry, isMyPlayer: true, qualifyInfo: null, showEventLeaderBaord);
        mResets.Active = endTime > VLSDKManager.ServerTimestamp;
        mTimer.SetEventCountDownTimer(endTime, _eventDetail != null ? "EVENT_ENDS_IN" : "RESETTING IN");
        mLock.Active = showEventLeaderBaord && showmyInfo && !Game.BattlePassManager.IsGoldPassUser;
    }

    void ShowWinners()
    {
        for (var i = 0; i < mWinners.Count; i++)
        {
            var record = _leaderboardEntries.ElementAtOrDefault(i)?.Game;
            var hero = record != null ? Game.HeroManager?.BuildPlayerHero(record) : null;
            mWinners[i].Node.Active = hero != null;
            if (hero != null) AvatarManager.Instance.ShowHero(hero, mWinners[i], mWinnerClips[i], loop: true).Forget();
        }
    }

    IEnumerator FlipIn()
    {
        yield return null;
        for (var i = mList.First; i <= mList.Last; i++)
        {
            if (mList.CellAt(i) is not { } cell) continue;
            cell.Node.Scale = new(1, 0);
            cell.Node.ScaleTo(1, 1, kFlipTime).After((i - mList.First) * kFlipInterval);
        }
    }

    /// <param name="text">Message that is shown instead of the rows; null for none.</param>
    void SetLoadingOrEmptyState(string? text)
    {
        mState.Active = text != null;
        mStateText.Text = text ?? "";
    }

    void OnSeeMoreRowClicked()
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        if (!mIsFetching && QZ_UtilityClass.CheckForInternetOrShowAlert()) FetchLeaderBoardDetails().Forget();
    }

    /// <summary>Opens the web page of the rewards. If there is none, closes this screen and shows the season pass.</summary>
    void ShowBattlePassReward()
    {
        if (SystemMessagePopup.IsWebAddress(rewardLink))
        {
            if (QZ_UtilityClass.CheckForInternetOrShowAlert()) TarselNativeAlertUtils.ShowWebView(rewardLink);
            return;
        }
        Close();
        if (!UIManager.Instance.IsOpen(ScreenId.PumblePassScreenId)) PumblePassScreen.Open().Forget();
    }

    static void ShowBattlePassPopup()
    {
        if (QZ_UtilityClass.CheckForInternetOrShowAlert()) PumblePassPopup.Open("BattlePass_Activate").Forget();
    }

    void BattlePassCallback()
    {
        if (fxCoroutine is not { IsRunning: true }) fxCoroutine = Run(PlayPassFx());
    }

    IEnumerator PlayPassFx()
    {
        mActivateBtn.Node.Active = false;
        // The screen of the season pass celebrates the purchase if it is open. UpdateBattlePass closes it, so this screen has to celebrate in its place.
        bool celebratesHere = UIManager.Instance.IsOpen(ScreenId.PumblePassScreenId);
        UpdateBattlePass();
        yield return Wait.Seconds(kFxDelay);
        mGoldenFx.Active = celebratesHere;
        if (celebratesHere) QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.DogeReveal);
        yield return Wait.Seconds(kFxTime);
        mGoldenFx.Active = false;
        OfferPopupManager.ShowMileStone().Forget();
    }

    /// <summary>Loads the leaderboard again. Also closes the screen of the season pass, which would celebrate the purchase unseen.</summary>
    void UpdateBattlePass()
    {
        bool isPassScreenOpen = UIManager.Instance.IsOpen(ScreenId.PumblePassScreenId);
        isPurchase = isPassScreenOpen;
        if (isPassScreenOpen) UIManager.Instance.CloseScreenById(ScreenId.PumblePassScreenId.name);
        LoadData();
    }

    /// <summary>Returns to the global leaderboard if the player came from there, otherwise closes the screen.</summary>
    void OnBackButtonTap() => QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(mBackBtn.Node, AudioClipHandler.ClickBack, () =>
    {
        if (eventDeeplink || IsInGlobalView) Close();
        else
        {
            QZ_SoundManager.Instance.PlayBgClip();
            InitializeScreenWithData();
        }
    });

    void Close()
    {
        Game.ProfileManager.IsLeaderboardFtueShown = true;
        if (baseScreen != "") UIManager.Instance.SetBaseScreen(baseScreen);
        UIManager.Instance.CloseScreen(id);
        bool cameFromMenu = !eventDeeplink && _eventDetail == null;
        if (isPurchase && !UIManager.Instance.IsOpen(ScreenId.PumblePassScreenId)) PumblePassScreen.Open().Forget();
        else if (cameFromMenu) WayBack.ToMenu();
    }
}
