using System.Collections;
using System.Globalization;
using Protocol.Rooms;
using QZ.VoiceChat;
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>The meeting: everybody at the table talks, votes, and sees who voted for whom.</summary>
public sealed class MeetingUI : PopUp
{
    public enum MeetingState { None, InitialisingDiscussion, Discussion, Voting, Results, Ejected, Skipped }

    const string kNumber = "<size=68><color=#FFE58A>{0}</color></size>";
    const int kLastSeconds = 5;
    const float kChatOpens = 0.25f, kChatScale = 0.68f, kChatAside = -325, kTimeAside = -90, kTitleAside = -140, kChatBelow = -60, kBeside = 0.85f;
    const float kRibbon = 760, kWideRibbon = 1180, kStamp = 1.3f, kStamps = 0.25f;
    const float kPlainHeight = 1080, kShareForSpeech = 0.3f, kFarthestApart = 80;
    const float kRow = 0.5f, kPopsApart = 0.04f, kTaper = 672, kTaperEnds = 362, kBowl = 272, kSkipVote = 64;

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
    float TotalTime, mTimerStands, mLowTableStands;
    int mJumpedAt;
    bool mHasPlayedTimeOutClip;
    bool mMakesRoom;

    /// <summary>What is left of the phase.</summary>
    public float Timeout { get; set; }
    public MeetingState CurrState { get; private set; }

    static GameManager Game => GameManager.GetInstance();
    static Player? Me => Game.GameData.GetMyPlayer();
    static QZ_SoundManager Sounds => QZ_SoundManager.Instance;
    IEnumerable<PlayerCardInfo> PlayerCardsList => PlayerCardsGOList.Where(seat => seat.Node.Active);

    /// <summary>Shows a phase of the meeting: about to begin, running, or told.</summary>
    public static void ShowMeetingUI(
        Game room, bool start, bool isVotingResults, bool isShownFirstTime, float timeOut, Action<MeetingUI>? onShown = null) =>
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
        (mTimerStands, mLowTableStands) = (mTimer.Rect!.Position.X, mLowTable.Position.Y);
    }

    /// <summary>First the table, then whoever waits for it: he may have votes to serve.</summary>
    public override void OnPush(Data data)
    {
        InitialiseUI(data);
        PushFinished();
    }

    public override void OnRefresh(Data data) => InitialiseUI(data);

    public override void OnPop() => PopFinished();

    protected override void OnEnabled()
    {
        Game.RaiseEvent += OnGameEvent;
        Screen.Resized += MoveTablesApart;
        // the house is out of sight for long
        Renderer.Leave();
    }

    protected override void OnDisabled()
    {
        Game.RaiseEvent -= OnGameEvent;
        Screen.Resized -= MoveTablesApart;
        Game.ReleaseMe(this);
    }

    /// <summary>A high window has room for longer speech between the tables, where all is smaller.</summary>
    void MoveTablesApart()
    {
        float apart = Math.Clamp((Screen.Size.Y - kPlainHeight) * kShareForSpeech, 0, kFarthestApart);
        FixedListGO.Spacing = new(0, apart);
        mLowTable.Position = mLowTable.Position with { Y = mLowTableStands - apart };
        foreach (var seat in PlayerCardsGOList) seat.RoomAbove = apart;
    }

    void InitialiseUI(Data popUpData)
    {
        (PlayerIdCalledMeeting, Timeout) = (popUpData.Get<string>("callerId"), popUpData.Get<float>("timeOut"));
        (TotalTime, mJumpedAt, mHasPlayedTimeOutClip) = (Timeout, kLastSeconds + 1, false);
        Game.HoldMe(this);
        LoadBG();
        MoveTablesApart();
        (bool start, bool vote, bool isFirst) = (popUpData.Get<bool>("start"), popUpData.Get<bool>("vote"), popUpData.Get<bool>("frstTime"));
        // also for whoever comes back in the middle of the vote
        if (!vote || isFirst) QZ_GameEventHandler.Instance().TriggerOnGameStateChanged(SubState.Meeting);
        (CurrState, string term) = (vote, start) switch
        {
            (false, true) => (MeetingState.InitialisingDiscussion, "DISCUSSION_BEGINS_IN"),
            (false, false) => (MeetingState.Discussion, "DISCUSSION_ENDS_IN"),
            (true, true) => (MeetingState.Voting, "VOTING_ENDS_IN"),
            _ => (MeetingState.Results, "VOTING_RESULT_ENDS"),
        };
        mTimerInfoString = ScriptLocalization.Get(term);
        // read before anybody talks, and then the question matters more
        bool warns = CurrState == MeetingState.InitialisingDiscussion && IsLastChance();
        ScreenInfoTxt.Text = warns ? ScriptLocalization.Get("LAST_CHANCE") : QZ_UI_Screen_Strings.WHO_IS_DEVIL;
        mRibbon.Rect!.Size = mRibbon.Rect.Size with { X = warns ? kWideRibbon : kRibbon };
        ScreenInfoTimerTxt.Text = "";
        if (Game.GameData.Game != null) PopulatePlayers(Game.GameData.GetAllPlayers(), isFirst);
        AddSkipButton();
        if (CurrState == MeetingState.Results)
        {
            Sounds.PlayAudioClip("Vote_Reveal");
            DisableAllPlayerVoted();
        }
        DisableAllVotingButtons(CurrState != MeetingState.Voting || Me?.VotedFor is not (null or ""));
    }

    /// <summary>With one pumble less there are as many devils as pumbles. It counts the devils that everybody knows of.</summary>
    static bool IsLastChance()
    {
        if (Game.GameData.Game is not { DevilsLeft: > 0, GameSettings.EjectReveal: true } room) return false;
        int living = room.Players.Count(player => player is { IsAlive: true, IsSpectator: false });
        return living - 2 * room.DevilsLeft <= 1;
    }

    protected override void OnFrame()
    {
        bool wasOpen = Timeout > 0;
        Timeout -= Clock.Delta;
        mMatchChat.SecondsToVote = Timeout > 0 && CurrState == MeetingState.Voting ? (int)Timeout : null;
        if (Timeout > 0 && CurrState != MeetingState.Ejected) UpdateTime();
        else if (wasOpen && CurrState == MeetingState.Voting) ShutUrn();
        // the cat eats only when nobody can feed it any more
        mBowl.Active = !SkipVoteBtn.Node.Active && !SkipVoteConfirmPanel.Active;
        if (mMakesRoom != ChatScreen.TakesRoom) MakeRoomForChat(!mMakesRoom);
    }

    /// <summary>The chat takes the right side; the table moves over and stays in play.</summary>
    void MakeRoomForChat(bool value)
    {
        mMakesRoom = value;
        PlayersPanel.ScaleTo(value ? kChatScale : 1, value ? kChatScale : 1, kChatOpens);
        PlayersPanel.Rect!.SlideTo(value ? kChatAside : 0, value ? kChatBelow : 0, kChatOpens);
        // the upper corner belongs to the voice buttons
        float title = VoiceChatManager.GetInstance() is { HasEnoughPlayersForVoiceChat: true } ? kTitleAside : kChatAside;
        mRibbon.Rect!.SlideTo(value ? title : 0, null, kChatOpens);
        mMeetingUIBg.Rect.SlideTo(value ? kChatAside : 0, null, kChatOpens);
        mTimer.Rect!.SlideTo(mTimerStands + (value ? kTimeAside : 0), null, kChatOpens);
        mChat.Scale = value ? Vector2.Zero : Vector2.One;
        foreach (var part in new[] { mRibbon, mSkip, mTimer }) part.ScaleTo(value ? kBeside : 1, value ? kBeside : 1, kChatOpens);
        foreach (var seat in PlayerCardsGOList) seat.BeSmall(value);
    }

    void UpdateTime()
    {
        int seconds = (int)Timeout;
        // while the table votes an open chat tells the seconds
        ScreenInfoTimerTxt.Node.Active = !mMakesRoom || CurrState != MeetingState.Voting;
        ScreenInfoTimerTxt.Text = string.Format(CultureInfo.InvariantCulture, mTimerInfoString, string.Format(CultureInfo.InvariantCulture, kNumber, seconds));
        float burnt = TotalTime > 0 ? 1 - Timeout / TotalTime : 1;
        ScreenInfoTimeFiller.Fill = burnt;
        mWick.Rect!.Position = mWick.Rect.Position with { X = kTaperEnds - kTaper * burnt };
        if (CurrState != MeetingState.Voting || seconds >= mJumpedAt) return;
        mJumpedAt = seconds;
        if (!mHasPlayedTimeOutClip) Sounds.PlayAudioClip("Vote_Warning");
        mHasPlayedTimeOutClip = true;
        ScreenInfoTimerTxt.Node.Scale = new(1.25f);
        ScreenInfoTimerTxt.Node.ScaleTo(1, 1, 0.3f);
    }

    /// <summary>The living sit first when the meeting begins; afterwards everybody keeps his seat, also who leaves the match.</summary>
    void PopulatePlayers(List<Player> players, bool isShowingUIFirstTime)
    {
        var order = isShowingUIFirstTime ? [.. players.OrderBy(player => player.IsDead || HasLeft(player))] : players;
        int count = Math.Min(order.Count, PlayerCardsGOList.Count), half = Math.Max(1, (count + 1) / 2);
        FixedListGO.Columns = half;
        for (int k = 0; k < PlayerCardsGOList.Count; k++)
        {
            var seat = PlayerCardsGOList[k];
            seat.Node.Active = k < count;
            if (k >= count) continue;
            var player = isShowingUIFirstTime ? order[k] : players.Find(known => known.Id == seat.PlayerId) ?? order[k];
            seat.SetPlayer(player, player.Id == PlayerIdCalledMeeting, k % half < half / 2f);
            if (HasLeft(player)) seat.Leave();
            seat.ShowOrHideVotePanel(false);
            if (isShowingUIFirstTime) seat.PopUp(k * kPopsApart);
        }
        if (isShowingUIFirstTime) Sounds.PlayAudioClip("Candle_Lit");
    }

    static bool HasLeft(Player player) => Game.GameData.Game?.Players.Exists(present => present.Id == player.Id) != true;

    /// <summary>The dead have no vote anyway.</summary>
    void DisableAllVotingButtons(bool disable)
    {
        disable |= Me is not { IsAlive: true, IsSpectator: false };
        foreach (var seat in PlayerCardsList) seat.SetPlayerCardTappablility(!disable);
        SkipVoteBtn.Node.Active = !disable;
    }

    /// <summary>
    /// The time is up. Whom I have chosen has my vote, also without a yes: the room still listens for a moment.
    /// After that nobody shall believe that he has voted.
    /// </summary>
    void ShutUrn()
    {
        if (PlayerCardsList.FirstOrDefault(seat => seat.IsChosen) is { } chosen) OnVoteConfirmBtnClicked(chosen);
        else if (SkipVoteConfirmPanel.Active) SkipVote();
        HideAllVoteConfirmDialogs();
        DisableAllVotingButtons(true);
    }

    /// <summary>The urn is shut: a letter lies with everybody.</summary>
    void DisableAllPlayerVoted()
    {
        foreach (var seat in PlayerCardsList) seat.EnableVotedIcon(seat.IsAlive);
    }

    void AddSkipButton()
    {
        ResetSkippedVotedPlayers();
        SkipVoteConfirmPanel.Active = false;
        SkippedText.Node.Active = CurrState == MeetingState.Results;
        mCat.Play(0, "sleep", true);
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
        DisableAllVotingButtons(false);
        info.SetPlayerCardTappablility(false);
        info.ShowOrHideVotePanel(true);
    }

    public void HideAllVoteConfirmDialogs()
    {
        foreach (var seat in PlayerCardsList) seat.ShowOrHideVotePanel(false);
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
        DisableAllVotingButtons(true);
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
        DisableAllVotingButtons(true);
        SkippedText.Node.Active = toPlayer == Player.SKIP;
    }

    public void UpdatePlayerVoted(string player) => SeatOf(player)?.EnableVotedIcon(true);

    public void UpdatePlayerLeft(string player) => SeatOf(player)?.Leave();

    /// <summary>Serves the votes, a row at a time.</summary>
    public void UpdateVotes(List<PlayerVotingResult>? playerWhoGotVotes)
    {
        bool isSecret = Game.GameData.Game?.GameSettings is { AnonymousVotes: true };
        foreach (var result in playerWhoGotVotes ?? [])
        {
            var colors = isSecret || result.ByPlayers.Count == 0
                ? Enumerable.Repeat(Color.White, result.Count)
                : result.ByPlayers.Select(voter => ClassicFigure.ColorOf(Game.GameData.GetPlayerById(voter)));
            foreach (var color in colors.ToList())
                if (result.ToPlayerId == Player.SKIP) AddSkipVote(color);
                else AddVotetoPlayer(color, result.ToPlayerId);
        }
        Run(ShowVotesInSequence(kRow, EjectionNotice.SparesAll(playerWhoGotVotes)));
    }

    void AddSkipVote(Color color) => PlayerCardInfo.AddVote(PlayerIconRef, SkipVotingGrid, color);
    void AddVotetoPlayer(Color color, string votedTo) => SeatOf(votedTo)?.AddVote(color);

    IEnumerator ShowVotesInSequence(float timeDelay, bool nobodyLeaves)
    {
        var plates = PlayerCardsList.ToList();
        int skips = SkipVotingGrid.Children.Length, highest = Math.Max(skips, plates.Select(seat => seat.VotedPlayers.Length).DefaultIfEmpty().Max());
        if (skips > 0) mCat.Play(0, "happy_long", true);
        for (int row = 0; row < highest; row++)
        {
            PlayerCardInfo.ShowVote(SkipVotingGrid, row, skips, kSkipVote, kBowl);
            foreach (var seat in plates) seat.ShowVote(row);
            Sounds.PlayBeside("Card_Tap");
            yield return Wait.Seconds(timeDelay);
        }
        if (!nobodyLeaves) yield break;
        ScreenInfoTxt.Text = ScriptLocalization.Get("NOBODY_LEAVES");
        mRibbon.Scale = new(kStamp);
        mRibbon.ScaleTo(mMakesRoom ? kBeside : 1, mMakesRoom ? kBeside : 1, kStamps).With(Ease.OutBack);
        Sounds.PlayBeside("Vote_Cast");
    }

    /// <summary>Next everybody sees who has to leave. Until that room is there they look at the table.</summary>
    public void ShowEjectedInfo(bool tie, Player? ejectedPlayer, int impostersLeft, string? meetingCalledBy)
    {
        CurrState = MeetingState.Ejected;
        var caller = Game.GameData.GetPlayerById(meetingCalledBy ?? "");
        string text = EjectionNotice.Of(tie, ejectedPlayer, caller, impostersLeft, Game.GameData.Game?.GameSettings is { EjectReveal: true });
        UIManager.Instance.CloseScreen(ScreenId.InGameChatScreenId);
        EjectScreen.Open(caller, ejectedPlayer, text, Timeout, () => UIManager.Instance.CloseScreen(ScreenId.MeetingScreenId, false));
    }

    void LoadBG()
    {
        bool isPrison = Game.GameData.Map == GameMap.PRISON;
        mMeetingUIBg.Sprite = Content.Get<Sprite>(isPrison ? "sleuth_canteen" : "sleuth_dining");
        mGallery.Active = !isPrison;
    }

    PlayerCardInfo? SeatOf(string player) => PlayerCardsList.FirstOrDefault(seat => seat.PlayerId == player);

    void OnGameEvent(string name, CoreEvent? told)
    {
        if (told is not NewChatEvent { PlayerChat: { } chat } || SeatOf(chat.PlayerId) is not { } speaker) return;
        // the open chat has the words already
        if (mMakesRoom) speaker.EnableChatIcon(true);
        else speaker.Say(chat.Message);
    }
}
