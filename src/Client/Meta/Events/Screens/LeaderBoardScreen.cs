using System.Collections;
using Client;
using QZ_MiniTasks;
using Quorrels.UI.Screens;
using static Client.QZ_UI_Screen_Strings;

namespace QZ_UIScreens;

/// <summary>Top billing: the names of a board with the player's own always in sight, and its best on the podium.</summary>
public sealed class LeaderBoardScreen : PopUp, IListSource
{
    const string kAllTimeId = "tournamentId", kWeeklyId = "weeklyId", kSeason = "eventDeeplink", kBaseScreen = "bscrn";
    const string kBoardId = "board", kTitle = "title", kLesson = "ftue";
    const string kOfThePass = "BattlePass_Screen";
    const int _mRecordsPerPage = 100, kPodium = 3, kLocked = 5;
    const float kRow = 108, kMarkedRow = 208, kMore = 110, kEnd = 10, kFlipEvery = 0.03f, kFlipTime = 0.15f, kFx = 4;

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
    string _globalTournamentId = "", _weeklyTournamentId = "", _currentLeaderboardId = "", qualifyTxt = "", rewardLink = "", mEventTitle = "";
    int _currentPageNumber;
    bool _mHasMoreRecordsToShow, eventDeeplink, mIsOfSeason, mIsLocked, mIsOfEvent, mIsRunning;

    static GameManager Game => GameManager.GetInstance();
    static GameSettingsConfig Settings => GameSettingsManager.ConfigDetails;
    static BattlePass? Pass => Game.BattlePassManager.Current is { HasEnded: false } pass ? pass : null;

    /// <param name="ofSeason">Begins with the board of the season pass.</param>
    public static void Open(bool ofSeason, string baseScreen) => ScreenButton.Open(ScreenId.EventLeaderBoardScreenId, false, new()
    {
        [kAllTimeId] = Settings.GlobalLeaderBoardAllId,
        [kWeeklyId] = Settings.GlobalLeaderBoardWeeklyId,
        [kSeason] = ofSeason,
        [kBaseScreen] = baseScreen,
    });

    /// <summary>The board of an event, over the screen that tells of it.</summary>
    public static void OpenOfEvent(GameEventEntryDetail detail, string boardId) =>
        UIManager.Instance.QueuePush(ScreenId.EventLeaderBoardScreenId, new() { [kBoardId] = boardId, [kTitle] = detail.eventEntry!.Title });

    public override void OnSetup()
    {
        mBackBtn.Tapped += OnBackButtonTap;
        Press(mCurrentEventBtn, () => OnEventButtonClick(isCurrentEvent: true));
        Press(mPreviousEventBtn, () => OnEventButtonClick(isCurrentEvent: false));
        Press(mPreviousGlobalBtn, OnLastGlobelLb);
        Press(mInfoBtn, OnInfoButtonTap);
        Press(mRewardsBtn, ShowBattlePassReward);
        Press(mActivateBtn, () => ActivatePass().Forget());
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        QZ_SoundManager.Instance.PlayBgClip();
        _globalTournamentId = data.TryGet(kAllTimeId, out string? all) && all != null ? all : Settings.GlobalLeaderBoardAllId;
        _weeklyTournamentId = data.TryGet(kWeeklyId, out string? weekly) && weekly != null ? weekly : Settings.GlobalLeaderBoardWeeklyId;
        mIsOfEvent = data.TryGet(kBoardId, out string? board);
        mEventTitle = data.TryGet(kTitle, out string? title) ? ScriptLocalization.Get(title) : "";
        eventDeeplink = data.TryGet(kSeason, out bool isWanted) && isWanted && Pass?.CurrentLbCustomData != null;
        if (mIsOfEvent) ShowPlain(mEventTitle, board!, isSwitchable: false);
        else if (eventDeeplink) OnEventButtonClick(isCurrentEvent: true);
        else ShowGlobal();
        if (data.TryGet(kLesson, out bool isTaught) && isTaught) mTutorial.PlayFtue(!Game.BattlePassManager.IsGoldPassUser);
    }

    public override void OnPop() => PopFinished();

    public override void OnFocus()
    {
        if (!mIsOfEvent) UIManager.Instance.SetBaseScreen("Leaderboard_Screen");
    }

    /// <summary>Under the rope the view is full, and nothing more can be scrolled to.</summary>
    public int GetNumberOfCells(ScrollList list) =>
        _leaderboardEntries.Count == 0 ? 0 : mLock.Active ? Math.Min(kLocked, _leaderboardEntries.Count) : _leaderboardEntries.Count + 1;

    public float GetCellViewSize(ScrollList list, int dataIndex) =>
        dataIndex == _leaderboardEntries.Count ? _mHasMoreRecordsToShow ? kMore : kEnd : IsMarked(dataIndex) ? kMarkedRow : kRow;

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
        row.InitialiseRow(entry, entry.PlayerId == VLSDKManager.PlayerId, IsMarked(dataIndex) ? qualifyTxt : null, mIsOfSeason);
        return row;
    }

    /// <summary>After the podium, and after the last place of the zone that counts.</summary>
    bool IsMarked(int row) => mIsOfSeason && (row == kPodium - 1 || row + 1 == Settings.EventLeaderboardWinZone);

    void ShowGlobal()
    {
        ShowPlain(GLOBAL_RANK, _globalTournamentId, isSwitchable: true);
        mSwitch.InitializeToggle(
            ScriptLocalization.Get(Settings.GlobalLeaderBoardAllName), ScriptLocalization.Get(Settings.GlobalLeaderBoardWeeklyName), OnTabSwitch, true);
    }

    void OnTabSwitch(bool isAllTime)
    {
        var board = isAllTime ? _globalTournamentId : _weeklyTournamentId;
        mInfoBtn.Node.Active = isAllTime && Settings.ShowGlobleLeadeboardTimer;
        if (board != _currentLeaderboardId) Load(board);
    }

    void OnLastGlobelLb()
    {
        if (Pass?.LastGlobleLbCustomData is not { } look) return;
        ShowPlain(ScriptLocalization.Get(look.Header), look.Id, isSwitchable: false);
    }

    void ShowPlain(string header, string board, bool isSwitchable)
    {
        Dress(isOfSeason: false, header, board);
        mSwitch.Node.Active = isSwitchable;
        Show(mCurrentEventBtn, mCurrentEventText, isSwitchable ? Pass?.CurrentLbCustomData : null);
        Show(mPreviousGlobalBtn, mPreviousGlobalText, isSwitchable ? Pass?.LastGlobleLbCustomData : null);
    }

    static void OnInfoButtonTap() => SeasonCompletePopupScript.Open().Forget();

    void OnEventButtonClick(bool isCurrentEvent) => ShowSeason(isCurrentEvent ? Pass?.CurrentLbCustomData : Pass?.LastLbCustomData, isCurrentEvent);

    void ShowSeason(EventLeaderBoardCustomData? look, bool isCurrent)
    {
        if (look == null) return;
        if (Content.Get<Sound>("BattlePass_Music") is { } music) QZ_SoundManager.Instance.PlayBgMusic(music);
        (mIsLocked, qualifyTxt) = (isCurrent && !Game.BattlePassManager.IsGoldPassUser, look.QualifyTxt);
        Dress(isOfSeason: true, ScriptLocalization.Get(look.Title), look.Id);
        mSeasonHeader.Text = ScriptLocalization.Get(look.Header).ToUpperInvariant();
        mSeasonInfo.Text = ScriptLocalization.Get(look.desc);
        mLockText.Text = ScriptLocalization.Get(look.UnlockTxt);
        mRewardsText.Text = ScriptLocalization.Get(look.RewardButtonText).ToUpperInvariant();
        rewardLink = look.RewardButtonActionUrl;
        mActivateBtn.Node.Active = !Game.BattlePassManager.IsGoldPassUser;
        AvatarManager.Instance.ShowHero(Game.HeroManager?.BuildPlayerHero(look.HeroId, "", null), mCharacter, "store_idle", true).Forget();
        Show(mPreviousEventBtn, mPreviousEventText, isCurrent ? Pass?.LastLbCustomData : Pass?.CurrentLbCustomData);
        mPreviousEventBtn.Tapped = null;
        Press(mPreviousEventBtn, () => OnEventButtonClick(!isCurrent));
    }

    void Dress(bool isOfSeason, string header, string board)
    {
        mIsOfSeason = isOfSeason;
        mHeader.Text = header.ToUpperInvariant();
        mInfoBtn.Node.Active = !isOfSeason && board == _globalTournamentId && Settings.ShowGlobleLeadeboardTimer;
        mCase.Style = isOfSeason ? "primary" : "danger";
        foreach (var part in mPlainDress) part.Active = !isOfSeason;
        foreach (var part in mSeasonDress) part.Active = isOfSeason;
        Load(board);
    }

    static void Show(Button button, Label words, EventLeaderBoardCustomData? look)
    {
        button.Node.Active = look is { Id.Length: > 0 };
        words.Text = ScriptLocalization.Get(look?.ButtonText ?? "").ToUpperInvariant();
    }

    /// <summary>Another board, from its first page.</summary>
    void Load(string board)
    {
        _currentLeaderboardId = board;
        _leaderboardEntries.Clear();
        (_currentPageNumber, _mHasMoreRecordsToShow) = (0, false);
        mList.Source = this;
        mList.Reload(0);
        mMyRow.Node.Active = mResets.Active = mLock.Active = false;
        foreach (var winner in mWinners) winner.Node.Active = false;
        if (Device.Network == Network.None) ShowState(CHECK_CONNECTION_MSG);
        else FetchLeaderBoardDetails().Forget();
    }

    async Task FetchLeaderBoardDetails()
    {
        var board = _currentLeaderboardId;
        mIsRunning = true;
        if (_currentPageNumber == 0) ShowState(LOADING + "...");
        var reply = await VLSDKManager.Instance.SDK.gameService.FetchLatestLeaderboard(
            VLConstants.ClientGameId, board, VLSDKManager.PlayerId, _currentPageNumber + 1, _mRecordsPerPage).For(this);
        // he may have turned to another board meanwhile
        if (board != _currentLeaderboardId) return;
        mIsRunning = false;
        if (reply.Response is not { } page)
        {
            if (_currentPageNumber == 0) ShowState(NO_STATS_AVAILABLE);
            else ToastMessageHandler.Instance?.ShowToastmessage(reply.StatusMessage is { Length: > 0 } reason ? reason : ErrorMessages.GENERIC_ERROR_MESSAGE);
            return;
        }
        bool isFirst = _currentPageNumber++ == 0;
        _leaderboardEntries.AddRange(page.Standings);
        _mHasMoreRecordsToShow = page.Standings.Count == _mRecordsPerPage;
        ShowState(_leaderboardEntries.Count == 0 ? NO_STATS_AVAILABLE : null);
        ShowMine(page);
        if (!isFirst)
        {
            mList.Reload();
            return;
        }
        mList.Reload(0);
        ShowWinners();
        QZ_SoundManager.Instance.PlayAudioClip("Card_Flip");
        Run(FlipIn());
    }

    void ShowMine(VLLeaderboardReply page)
    {
        mMyRow.Node.Active = page.MyLeaderboardEntry != null;
        if (page.MyLeaderboardEntry is { } mine) mMyRow.InitialiseRow(mine, true, null, mIsOfSeason);
        mResets.Active = page.EndTime > VLSDKManager.ServerTimestamp;
        mTimer.SetEventCountDownTimer(page.EndTime, mIsOfEvent ? "EVENT_ENDS_IN" : "RESETTING IN");
        mLock.Active = mIsOfSeason && mIsLocked;
    }

    void ShowWinners()
    {
        for (var i = 0; i < mWinners.Count; i++)
        {
            var hero = i < _leaderboardEntries.Count && _leaderboardEntries[i].Game is { } record ? Game.HeroManager?.BuildPlayerHero(record) : null;
            mWinners[i].Node.Active = hero != null;
            if (hero != null) AvatarManager.Instance.ShowHero(hero, mWinners[i], mWinnerClips[i], true).Forget();
        }
    }

    IEnumerator FlipIn()
    {
        yield return null;
        for (var i = mList.First; i <= mList.Last; i++)
        {
            if (mList.CellAt(i) is not { } cell) continue;
            cell.Node.Scale = new(1, 0);
            cell.Node.ScaleTo(1, 1, kFlipTime).After((i - mList.First) * kFlipEvery);
        }
    }

    void ShowState(string? text)
    {
        mState.Active = text != null;
        mStateText.Text = text ?? "";
    }

    void OnSeeMoreRowClicked()
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        if (!mIsRunning && QZ_UtilityClass.CheckForInternetOrShowAlert()) FetchLeaderBoardDetails().Forget();
    }

    void ShowBattlePassReward()
    {
        if (rewardLink != "")
        {
            if (QZ_UtilityClass.CheckForInternetOrShowAlert()) Web.Open(rewardLink);
            return;
        }
        Close();
        if (!UIManager.Instance.IsOpen(ScreenId.PumblePassScreenId)) PumblePassScreen.Open().Forget();
    }

    async Task ActivatePass()
    {
        await PumblePassPopup.Open().For(this);
        if (!Game.BattlePassManager.IsGoldPassUser) return;
        QZ_SoundManager.Instance.PlayAudioClip("Doge Reveal");
        mGoldenFx.Active = true;
        Schedule(() =>
        {
            mGoldenFx.Active = false;
            OfferPopupManager.ShowMileStone().Forget();
        }, kFx);
        OnEventButtonClick(isCurrentEvent: true);
    }

    /// <summary>From a board that was opened here back to that of everybody, else back to where he came from.</summary>
    void OnBackButtonTap()
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickBack);
        bool isAtStart = mIsOfEvent || eventDeeplink || _currentLeaderboardId == _globalTournamentId || _currentLeaderboardId == _weeklyTournamentId;
        if (isAtStart) Close();
        else
        {
            QZ_SoundManager.Instance.PlayBgClip();
            ShowGlobal();
        }
    }

    void Close()
    {
        Game.ProfileManager.IsLeaderboardFtueShown = true;
        UIManager.Instance.CloseScreen(id);
        if (!eventDeeplink && !mIsOfEvent) WayBack.ToMenu();
    }

    static void Press(Button button, Action act) =>
        button.Tapped += () => QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(button.Node, AudioClipHandler.ClickDefault, act);
}
