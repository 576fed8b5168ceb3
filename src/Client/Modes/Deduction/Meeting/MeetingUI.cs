using System.Collections;
using System.Globalization;
using Protocol.Rooms;
using QZ.VoiceChat;
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>The meeting: shows all players at a table, takes the local player's vote and reveals the result.</summary>
public sealed class MeetingUI : PopUp
{
    public enum MeetingState { None, InitialisingDiscussion, Discussion, Voting, Results, Ejected, Skipped }

    const string kSecondsFormat = "<size=68><color=#FFE58A>{0}</color></size>";
    const int kLastSeconds = 5;
    const float kChatMoveTime = 0.25f, kTableScaleWithChat = 0.68f, kPanelXWithChat = -325;
    const float kTimerShiftWithChat = -90, kTitleXWithVoice = -140, kPanelYWithChat = -60, kOtherScaleWithChat = 0.85f;
    const float kRibbonWidth = 760, kWideRibbonWidth = 1180, kStampScale = 1.3f, kStampTime = 0.25f;
    const float kDesignHeight = 1080, kSpeechShare = 0.3f, kMaxGap = 80;
    const float kVoteInterval = 0.5f, kPopUpInterval = 0.04f, kCandleLength = 672, kCandleEnd = 362, kBowlWidth = 272, kSkipVoteSize = 64;

    [Field] List<PlayerCardInfo> PlayerCardsGOList = [];
    [Field] GridLayout FixedListGO = null!;
    [Field] Image mMeetingUIBg = null!, ScreenInfoTimeFiller = null!;
    [Field] Rect mLowTable = null!;
    [Field] Node PlayersPanel = null!, mRibbon = null!, mTimer = null!, mBowl = null!, mChat = null!, mSkip = null!;
    [Field] Node mGallery = null!, mWick = null!, SkipVotingGrid = null!, SkipVoteConfirmPanel = null!;
    [Field] Label ScreenInfoTxt = null!, ScreenInfoTimerTxt = null!, SkippedText = null!;
    [Field] Button SkipVoteBtn = null!, SkipVoteYesBtn = null!, SkipVoteNoBtn = null!;
    [Field] Skeleton mCat = null!;
    [Field] Template PlayerIconRef = null!;
    [Field] MatchChat mMatchChat = null!;

    string mTimerInfoString = "";
    string? PlayerIdCalledMeeting;
    float TotalTime, mTimerX, mLowTableY;

    /// <summary>Seconds that were left at the last pulse of the countdown. The next pulse comes as soon as fewer are left.</summary>
    int mLastPulse;
    bool mHasPlayedTimeOutClip;
    bool mIsChatOpen;

    /// <summary>Seconds left of the current phase.</summary>
    public float Timeout { get; set; }
    public MeetingState CurrState { get; private set; }

    static GameManager Game => GameManager.GetInstance();
    static Player? Me => Game.GameData.GetMyPlayer();
    static QZ_SoundManager Sounds => QZ_SoundManager.Instance;
    IEnumerable<PlayerCardInfo> PlayerCardsList => PlayerCardsGOList.Where(seat => seat.Node.Active);

    /// <summary>Shows a phase of the meeting: the time before the discussion, the discussion, the vote or its results.</summary>
    public static void ShowPhase(Game room, MeetingState phase, bool isShownFirstTime, float timeOut, Action<MeetingUI>? onShown = null)
    {
        // The data of the screen describes the phase by two flags, which InitialiseUI turns back into one state.
        // Despite its name, isVotingResults is also true during the vote.
        var (start, isVotingResults) = phase switch
        {
            MeetingState.InitialisingDiscussion => (true, false),
            MeetingState.Voting => (true, true),
            MeetingState.Results => (false, true),
            _ => (false, false),
        };
        ShowMeetingUI(room, start, isVotingResults, isShownFirstTime, timeOut, onShown);
    }

    static void ShowMeetingUI(Game room, bool start, bool isVotingResults, bool isShownFirstTime, float timeOut, Action<MeetingUI>? onShown) =>
        UIManager.Instance.QueuePush(ScreenId.MeetingScreenId, new()
        {
            ["start"] = start,
            ["vote"] = isVotingResults,
            ["frstTime"] = isShownFirstTime,
            ["timeOut"] = timeOut,
            ["callerId"] = room.MeetingCalledBy ?? "",
        }, callback: screen => onShown?.Invoke((MeetingUI)screen));

    public override void OnSetup()
    {
        foreach (var seat in PlayerCardsGOList)
        {
            seat.Chosen = OnPlayerCardBtnClicked;
            seat.Confirmed = OnVoteConfirmBtnClicked;
            seat.Cancelled = OnVoteCancelBtnClicked;
        }
        SkipVoteBtn.Tapped += OnSkipTapped;
        SkipVoteYesBtn.Tapped += SkipVote;
        SkipVoteNoBtn.Tapped += OnVoteCancelBtnClicked;
        mTimerX = mTimer.Rect!.Position.X;
        mLowTableY = mLowTable.Position.Y;
    }

    public override void OnPush(Data data)
    {
        // Comes first, since the callback of PushFinished may add votes to the screen.
        InitialiseUI(data);
        PushFinished();
    }

    public override void OnRefresh(Data data) => InitialiseUI(data);

    public override void OnPop() => PopFinished();

    protected override void OnEnabled()
    {
        Game.RaiseEvent += OnGameEvent;
        Screen.Resized += MoveRowsApart;
        // The meeting hides the map for long, so the images of the map needn't be kept in memory.
        Renderer.Leave();
    }

    protected override void OnDisabled()
    {
        Game.RaiseEvent -= OnGameEvent;
        Screen.Resized -= MoveRowsApart;
        Game.ReleaseMe(this);
    }

    /// <summary>Moves the two rows of seats apart in a tall window, which leaves room for larger speech bubbles.</summary>
    void MoveRowsApart()
    {
        float gap = Math.Clamp((Screen.Size.Y - kDesignHeight) * kSpeechShare, 0, kMaxGap);
        FixedListGO.Spacing = new(0, gap);
        mLowTable.Position = mLowTable.Position with { Y = mLowTableY - gap };
        foreach (var seat in PlayerCardsGOList) seat.SpaceAbove = gap;
    }

    void InitialiseUI(Data popUpData)
    {
        PlayerIdCalledMeeting = popUpData.Get<string>("callerId");
        Timeout = popUpData.Get<float>("timeOut");
        TotalTime = Timeout;
        mLastPulse = kLastSeconds + 1;
        mHasPlayedTimeOutClip = false;
        // The local player's figure stands still while the screen is open.
        Game.HoldMe(this);
        LoadBG();
        MoveRowsApart();
        bool start = popUpData.Get<bool>("start");
        bool vote = popUpData.Get<bool>("vote");
        bool isFirst = popUpData.Get<bool>("frstTime");
        // Players who have just rejoined need this event during the vote, too.
        if (!vote || isFirst) QZ_GameEventHandler.Instance().TriggerOnGameStateChanged(SubState.Meeting);
        (CurrState, string term) = (vote, start) switch
        {
            (false, true) => (MeetingState.InitialisingDiscussion, "DISCUSSION_BEGINS_IN"),
            (false, false) => (MeetingState.Discussion, "DISCUSSION_ENDS_IN"),
            (true, true) => (MeetingState.Voting, "VOTING_ENDS_IN"),
            _ => (MeetingState.Results, "VOTING_RESULT_ENDS"),
        };
        mTimerInfoString = ScriptLocalization.Get(term);
        bool isWarningShown = CurrState == MeetingState.InitialisingDiscussion && IsLastChance();
        ScreenInfoTxt.Text = isWarningShown ? ScriptLocalization.Get("LAST_CHANCE") : QZ_UI_Screen_Strings.WHO_IS_DEVIL;
        mRibbon.Rect!.Size = mRibbon.Rect.Size with { X = isWarningShown ? kWideRibbonWidth : kRibbonWidth };
        ScreenInfoTimerTxt.Text = "";
        if (Game.GameData.Game != null) PopulatePlayers(Game.GameData.GetAllPlayers(), isFirst);
        AddSkipButton();
        if (CurrState == MeetingState.Results)
        {
            Sounds.PlayAudioClip("Vote_Reveal");
            DisableAllPlayerVoted();
        }
        bool hasVoted = Me?.VotedFor is { Length: > 0 };
        DisableAllVotingButtons(CurrState != MeetingState.Voting || hasVoted);
    }

    /// <summary>Whether the devils win if one more pumble is ejected. False if players can't know how many devils are left.</summary>
    static bool IsLastChance()
    {
        if (Game.GameData.Game is not { DevilsLeft: > 0, GameSettings.EjectReveal: true } room) return false;
        int living = room.Players.Count(player => player is { IsAlive: true, IsSpectator: false });
        int pumbles = living - room.DevilsLeft;
        // Devils win as soon as there are as many of them as pumbles.
        return pumbles - 1 <= room.DevilsLeft;
    }

    protected override void OnFrame()
    {
        bool hadTimeLeft = Timeout > 0;
        Timeout -= Clock.Delta;
        bool hasTimeLeft = Timeout > 0;
        bool hasJustEnded = hadTimeLeft && !hasTimeLeft;
        mMatchChat.SecondsToVote = hasTimeLeft && CurrState == MeetingState.Voting ? (int)Timeout : null;
        if (hasTimeLeft && CurrState != MeetingState.Ejected) UpdateTime();
        if (hasJustEnded && CurrState == MeetingState.Voting) EndVoting();
        // The bowl for skipped votes takes the place of the skip button.
        mBowl.Active = !SkipVoteBtn.Node.Active && !SkipVoteConfirmPanel.Active;
        bool isChatOpen = ChatScreen.NeedsSpace;
        if (isChatOpen != mIsChatOpen) MakeRoomForChat(isChatOpen);
    }

    /// <summary>Makes the table smaller and moves it aside while the chat covers the right side of the screen.</summary>
    void MakeRoomForChat(bool isChatOpen)
    {
        mIsChatOpen = isChatOpen;
        float tableScale = isChatOpen ? kTableScaleWithChat : 1;
        float otherScale = isChatOpen ? kOtherScaleWithChat : 1;
        float panelX = isChatOpen ? kPanelXWithChat : 0;
        float panelY = isChatOpen ? kPanelYWithChat : 0;
        float timerShift = isChatOpen ? kTimerShiftWithChat : 0;
        // With voice chat, the title moves less far aside, since the voice buttons are in the upper left corner.
        bool hasVoiceButtons = VoiceChatManager.GetInstance() is { HasEnoughPlayersForVoiceChat: true };
        float titleX = isChatOpen && hasVoiceButtons ? kTitleXWithVoice : panelX;
        PlayersPanel.ScaleTo(tableScale, tableScale, kChatMoveTime);
        PlayersPanel.Rect!.SlideTo(panelX, panelY, kChatMoveTime);
        mRibbon.Rect!.SlideTo(titleX, y: null, kChatMoveTime);
        mMeetingUIBg.Rect.SlideTo(panelX, y: null, kChatMoveTime);
        mTimer.Rect!.SlideTo(mTimerX + timerShift, y: null, kChatMoveTime);
        // MatchChat decides whether the chat button is active, so it is hidden by its scale.
        mChat.Scale = isChatOpen ? Vector2.Zero : Vector2.One;
        foreach (var part in new[] { mRibbon, mSkip, mTimer }) part.ScaleTo(otherScale, otherScale, kChatMoveTime);
        foreach (var seat in PlayerCardsGOList) seat.SetSmall(isChatOpen);
    }

    void UpdateTime()
    {
        int seconds = (int)Timeout;
        // During the vote the open chat shows the seconds itself.
        ScreenInfoTimerTxt.Node.Active = !mIsChatOpen || CurrState != MeetingState.Voting;
        string largeSeconds = string.Format(CultureInfo.InvariantCulture, kSecondsFormat, seconds);
        ScreenInfoTimerTxt.Text = string.Format(CultureInfo.InvariantCulture, mTimerInfoString, largeSeconds);
        float burnt = TotalTime > 0 ? 1 - Timeout / TotalTime : 1;
        ScreenInfoTimeFiller.Fill = burnt;
        mWick.Rect!.Position = mWick.Rect.Position with { X = kCandleEnd - kCandleLength * burnt };
        if (CurrState == MeetingState.Voting && seconds < mLastPulse) Pulse(seconds);
    }

    /// <summary>Emphasises the time. Called once for each of the last seconds of the vote.</summary>
    void Pulse(int seconds)
    {
        mLastPulse = seconds;
        if (!mHasPlayedTimeOutClip) Sounds.PlayAudioClip("Vote_Warning");
        mHasPlayedTimeOutClip = true;
        ScreenInfoTimerTxt.Node.Scale = new(1.25f);
        ScreenInfoTimerTxt.Node.ScaleTo(1, 1, 0.3f);
    }

    /// <summary>Assigns the seats. The living come first when the table appears. After that, all keep their seats, even if they leave the match.</summary>
    void PopulatePlayers(List<Player> players, bool isShowingUIFirstTime)
    {
        List<Player> livingFirst = [.. players.OrderBy(player => player.IsDead || HasLeft(player))];
        int count = Math.Min(players.Count, PlayerCardsGOList.Count);
        int columns = Math.Max(1, (count + 1) / 2);
        FixedListGO.Columns = columns;
        for (int k = 0; k < PlayerCardsGOList.Count; k++)
        {
            var seat = PlayerCardsGOList[k];
            seat.Node.Active = k < count;
            if (k >= count) continue;
            Player player;
            if (isShowingUIFirstTime) player = livingFirst[k];
            // A seat whose player isn't found gets the one at the same position in the list.
            else player = players.Find(known => known.Id == seat.PlayerId) ?? players[k];
            bool isInLeftHalf = k % columns < columns / 2f;
            seat.SetPlayer(player, reported: player.Id == PlayerIdCalledMeeting, looksRight: isInLeftHalf);
            if (HasLeft(player)) seat.Leave();
            seat.ShowOrHideVotePanel(shouldShow: false);
            if (isShowingUIFirstTime) seat.PopUp(k * kPopUpInterval);
        }
        if (isShowingUIFirstTime) Sounds.PlayAudioClip("Candle_Lit");
    }

    static bool HasLeft(Player player) => Game.GameData.Game?.Players.Exists(present => present.Id == player.Id) != true;

    /// <summary>Allows or forbids voting. The dead and spectators never have a vote.</summary>
    void DisableAllVotingButtons(bool disable)
    {
        bool hasVote = Me is { IsAlive: true, IsSpectator: false };
        bool canVote = hasVote && !disable;
        foreach (var seat in PlayerCardsList) seat.SetPlayerCardTappablility(canVote);
        SkipVoteBtn.Node.Active = canVote;
    }

    /// <summary>Ends the vote when the time is up. A choice that isn't confirmed yet is sent, too, since the room still accepts it for a moment.</summary>
    void EndVoting()
    {
        if (PlayerCardsList.FirstOrDefault(seat => seat.IsChosen) is { } chosen) OnVoteConfirmBtnClicked(chosen);
        else if (SkipVoteConfirmPanel.Active) SkipVote();
        HideAllVoteConfirmDialogs();
        DisableAllVotingButtons(disable: true);
    }

    /// <summary>Marks all living players as having voted, despite the method's name.</summary>
    void DisableAllPlayerVoted()
    {
        foreach (var seat in PlayerCardsList) seat.EnableVotedIcon(seat.IsAlive);
    }

    /// <summary>Resets everything that belongs to skipping the vote. Despite the method's name, the button itself isn't changed.</summary>
    void AddSkipButton()
    {
        ResetSkippedVotedPlayers();
        SkipVoteConfirmPanel.Active = false;
        SkippedText.Node.Active = CurrState == MeetingState.Results;
        mCat.Play(track: 0, "sleep", loop: true);
    }

    void ResetSkippedVotedPlayers()
    {
        foreach (var vote in SkipVotingGrid.Children) vote.Destroy();
    }

    public void OnPlayerCardBtnClicked(PlayerCardInfo info)
    {
        if (CurrState != MeetingState.Voting) return;
        Sounds.PlayBeside("Card_Tap");
        HideAllVoteConfirmDialogs();
        DisableAllVotingButtons(disable: false);
        info.SetPlayerCardTappablility(false);
        info.ShowOrHideVotePanel(true);
    }

    public void HideAllVoteConfirmDialogs()
    {
        foreach (var seat in PlayerCardsList) seat.ShowOrHideVotePanel(shouldShow: false);
        SkipVoteConfirmPanel.Active = false;
    }

    void OnVoteConfirmBtnClicked(PlayerCardInfo info)
    {
        if (CurrState != MeetingState.Voting || Me is not { IsAlive: true }) return;
        Game.SFS.VotePlayer(info.PlayerId);
        ChangeToVotedUI(info.PlayerId);
    }

    void OnVoteCancelBtnClicked()
    {
        HideAllVoteConfirmDialogs();
        DisableAllVotingButtons(CurrState != MeetingState.Voting);
    }

    void OnSkipTapped()
    {
        if (CurrState != MeetingState.Voting) return;
        Sounds.PlayBeside(AudioClipHandler.ClickDefault);
        HideAllVoteConfirmDialogs();
        DisableAllVotingButtons(disable: true);
        SkipVoteConfirmPanel.Active = true;
    }

    public void SkipVote()
    {
        if (CurrState != MeetingState.Voting) return;
        Game.SFS.SkipVote();
        ChangeToVotedUI(Player.SKIP);
        CurrState = MeetingState.Skipped;
    }

    void ChangeToVotedUI(string toPlayer)
    {
        Sounds.PlayBeside("Vote_Cast");
        HideAllVoteConfirmDialogs();
        DisableAllVotingButtons(disable: true);
        SkippedText.Node.Active = toPlayer == Player.SKIP;
    }

    public void UpdatePlayerVoted(string player) => SeatOf(player)?.EnableVotedIcon(true);

    public void UpdatePlayerLeft(string player) => SeatOf(player)?.Leave();

    /// <summary>Adds all votes, and reveals them one by one, for all seats at the same time.</summary>
    public void UpdateVotes(List<PlayerVotingResult>? playerWhoGotVotes)
    {
        bool isSecret = Game.GameData.Game?.GameSettings is { AnonymousVotes: true };
        foreach (var result in playerWhoGotVotes ?? [])
        {
            bool areVotersShown = !isSecret && result.ByPlayers.Count > 0;
            List<Color> colors = areVotersShown ? [.. result.ByPlayers.Select(ColorOf)] : [.. Enumerable.Repeat(Color.White, result.Count)];
            foreach (var color in colors)
            {
                if (result.ToPlayerId == Player.SKIP) AddSkipVote(color);
                else AddVotetoPlayer(color, result.ToPlayerId);
            }
        }
        Run(ShowVotesInSequence(kVoteInterval, EjectionNotice.EjectsNobody(playerWhoGotVotes)));

        static Color ColorOf(string voter) => ClassicFigure.ColorOf(Game.GameData.GetPlayerById(voter));
    }

    void AddSkipVote(Color color) => PlayerCardInfo.AddVote(PlayerIconRef, SkipVotingGrid, color);
    void AddVotetoPlayer(Color color, string votedTo) => SeatOf(votedTo)?.AddVote(color);

    IEnumerator ShowVotesInSequence(float timeDelay, bool nobodyLeaves)
    {
        var seats = PlayerCardsList.ToList();
        int skips = SkipVotingGrid.Children.Length;
        int mostVotes = seats.Select(seat => seat.VotedPlayers.Length).Append(skips).Max();
        if (skips > 0) mCat.Play(track: 0, "happy_long", loop: true);
        for (int index = 0; index < mostVotes; index++)
        {
            PlayerCardInfo.ShowVote(SkipVotingGrid, index, skips, kSkipVoteSize, kBowlWidth);
            foreach (var seat in seats) seat.ShowVote(index);
            Sounds.PlayBeside("Card_Tap");
            yield return Wait.Seconds(timeDelay);
        }
        if (nobodyLeaves) AnnounceThatNobodyLeaves();
    }

    /// <summary>Writes on the ribbon that nobody is ejected.</summary>
    void AnnounceThatNobodyLeaves()
    {
        ScreenInfoTxt.Text = ScriptLocalization.Get("NOBODY_LEAVES");
        mRibbon.Scale = new(kStampScale);
        float scale = mIsChatOpen ? kOtherScaleWithChat : 1;
        mRibbon.ScaleTo(scale, scale, kStampTime).With(Ease.OutBack);
        Sounds.PlayBeside("Vote_Cast");
    }

    /// <summary>Replaces the meeting and its chat with the screen that shows who is ejected.</summary>
    public void ShowEjectedInfo(bool tie, Player? ejectedPlayer, int impostersLeft, string? meetingCalledBy)
    {
        CurrState = MeetingState.Ejected;
        var caller = Game.GameData.GetPlayerById(meetingCalledBy ?? "");
        bool isRoleRevealed = Game.GameData.Game?.GameSettings is { EjectReveal: true };
        string text = EjectionNotice.Of(tie, ejectedPlayer, caller, impostersLeft, isRoleRevealed);
        UIManager.Instance.CloseScreen(ScreenId.InGameChatScreenId);
        EjectScreen.Open(caller, ejectedPlayer, text, Timeout, () => UIManager.Instance.CloseScreen(ScreenId.MeetingScreenId, playAnimation: false));
    }

    void LoadBG()
    {
        bool isPrison = Game.GameData.Map == GameMap.PRISON;
        mMeetingUIBg.Sprite = Content.Get<Sprite>(isPrison ? "sleuth_canteen" : "sleuth_dining");
        mGallery.Active = !isPrison;
    }

    PlayerCardInfo? SeatOf(string player) => PlayerCardsList.FirstOrDefault(seat => seat.PlayerId == player);

    void OnGameEvent(string name, CoreEvent? gameEvent)
    {
        if (gameEvent is not NewChatEvent { PlayerChat: { } chat } || SeatOf(chat.PlayerId) is not { } speaker) return;
        // The open chat already shows the message.
        if (mIsChatOpen) speaker.EnableChatIcon(true);
        else speaker.Say(chat.Message);
    }
}
