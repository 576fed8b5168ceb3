using System.Collections;
using System.Globalization;
using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>The meeting: everybody at the table talks, votes, and sees who voted for whom.</summary>
public sealed class MeetingUI : PopUp
{
    public enum MeetingState { None, InitialisingDiscussion, Discussion, Voting, Results, Ejected, Skipped }

    const string kSkip = "SKIP", kNumber = "<size=68><color=#FFE58A>{0}</color></size>";
    const int kWarnsAt = 5;
    const float kChatOpens = 0.25f, kChatScale = 0.68f, kChatAside = -325, kChatBelow = -60;
    const float kRow = 0.5f, kPopsApart = 0.04f, kFades = 1, kOverlay = 2, kTaper = 672, kTaperEnds = 362, kBowl = 272, kSkipVote = 64;

    [Field] List<PlayerCardInfo> mSeats = [];
    [Field] GridLayout mTable = null!;
    [Field] Image mMeetingUIBg = null!, ScreenInfoTimeFiller = null!;
    [Field] Node mDinner = null!, mRibbon = null!, mTimer = null!, mBowl = null!, mChat = null!, mSkip = null!;
    [Field] Node mGallery = null!, mWick = null!, SkipVotingGrid = null!, SkipVoteConfirmPanel = null!;
    [Field] Label ScreenInfoTxt = null!, ScreenInfoTimerTxt = null!, SkippedText = null!;
    [Field] Button SkipVoteBtn = null!, SkipVoteYesBtn = null!, SkipVoteNoBtn = null!;
    [Field] Skeleton mCat = null!;
    [Field] FadeGroup mCanvasGrp = null!;
    [Field] Template PlayerIconRef = null!;

    string mTimerInfoString = "";
    string? PlayerIdCalledMeeting;
    float TotalTime;
    int mWarned;
    bool mMakesRoom;

    /// <summary>What is left of the phase.</summary>
    public float Timeout { get; set; }
    public MeetingState CurrState { get; private set; }

    static GameManager Game => GameManager.GetInstance();
    static Player? Me => Game.GameData.GetMyPlayer();
    static QZ_SoundManager Sounds => QZ_SoundManager.Instance;
    IEnumerable<PlayerCardInfo> PlayerCardsList => mSeats.Where(seat => seat.Node.Active);

    /// <summary>Shows a phase of the meeting: about to begin, running, or told.</summary>
    public static void Open(Game room, bool start, bool vote, bool isFirst, float timeOut, Action<MeetingUI>? onShown = null) =>
        UIManager.Instance.QueuePush(ScreenId.MeetingScreenId, new()
        {
            ["start"] = start,
            ["vote"] = vote,
            ["frstTime"] = isFirst,
            ["timeOut"] = timeOut,
            ["callerId"] = room.MeetingCalledBy ?? "",
        }, callback: screen => onShown?.Invoke((MeetingUI)screen));

    public override void OnSetup()
    {
        foreach (var seat in mSeats)
        {
            seat.Chosen = OnPlayerCardBtnClicked;
            seat.Confirmed = OnVoteConfirmBtnClicked;
            seat.Cancelled = OnVoteCancelBtnClicked;
        }
        SkipVoteBtn.Tapped += OnSkipTapped;
        SkipVoteYesBtn.Tapped += SkipVote;
        SkipVoteNoBtn.Tapped += OnVoteCancelBtnClicked;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        InitialiseUI(data);
    }

    public override void OnRefresh(Data data) => InitialiseUI(data);

    public override void OnPop() => PopFinished();

    protected override void OnEnabled() => Game.RaiseEvent += OnGameEvent;

    protected override void OnDisabled() => Game.RaiseEvent -= OnGameEvent;

    void InitialiseUI(Data data)
    {
        (PlayerIdCalledMeeting, Timeout) = (data.Get<string>("callerId"), data.Get<float>("timeOut"));
        (TotalTime, mWarned, mCanvasGrp.Alpha) = (Timeout, int.MaxValue, 1);
        Game.PlayerCanvasMode = PlayerCanvasMode.eInGameUI;
        LoadBG();
        (bool start, bool vote, bool isFirst) = (data.Get<bool>("start"), data.Get<bool>("vote"), data.Get<bool>("frstTime"));
        if (!vote) QZ_GameEventHandler.Instance().TriggerOnGameStateChanged(SubState.Meeting);
        (CurrState, string term) = (vote, start) switch
        {
            (false, true) => (MeetingState.InitialisingDiscussion, "DISCUSSION_BEGINS_IN"),
            (false, false) => (MeetingState.Discussion, "DISCUSSION_ENDS_IN"),
            (true, true) => (MeetingState.Voting, "VOTING_ENDS_IN"),
            _ => (MeetingState.Results, "VOTING_RESULT_ENDS"),
        };
        mTimerInfoString = ScriptLocalization.Get(term);
        ScreenInfoTxt.Text = QZ_UI_Screen_Strings.WHO_IS_DEVIL;
        PopulatePlayers(Game.GameData.Game?.Players ?? [], isFirst);
        AddSkipButton();
        if (CurrState == MeetingState.Results)
        {
            Sounds.PlayAudioClip("Vote_Reveal");
            foreach (var seat in PlayerCardsList) seat.EnableVotedIcon(false);
        }
        OfferVotes(CurrState == MeetingState.Voting && Me?.VotedFor is null or "");
    }

    protected override void OnFrame()
    {
        Timeout -= Clock.Delta;
        if (Timeout > 0 && CurrState != MeetingState.Ejected) UpdateTime();
        // the cat eats only when nobody can feed it any more
        mBowl.Active = !SkipVoteBtn.Node.Active && !SkipVoteConfirmPanel.Active;
        if (mMakesRoom != UIManager.Instance.GetScreen(ScreenId.InGameChatScreenId) is { Node.IsActive: true }) MakeRoomForChat(!mMakesRoom);
    }

    /// <summary>The chat takes the right side; the table moves over and stays in play.</summary>
    void MakeRoomForChat(bool value)
    {
        mMakesRoom = value;
        mDinner.ScaleTo(value ? kChatScale : 1, value ? kChatScale : 1, kChatOpens);
        mDinner.Rect!.SlideTo(value ? kChatAside : 0, value ? kChatBelow : 0, kChatOpens);
        float aside = value ? kChatAside : -kChatAside;
        foreach (var part in new[] { mRibbon.Rect!, mTimer.Rect!, mMeetingUIBg.Rect }) part.SlideTo(part.Position.X + aside, null, kChatOpens);
        mChat.Scale = mSkip.Scale = value ? Vector2.Zero : Vector2.One;
        foreach (var seat in mSeats) seat.BeSmall(value);
    }

    void UpdateTime()
    {
        int seconds = (int)Timeout;
        ScreenInfoTimerTxt.Text = string.Format(CultureInfo.InvariantCulture, mTimerInfoString, string.Format(CultureInfo.InvariantCulture, kNumber, seconds));
        float burnt = TotalTime > 0 ? 1 - Timeout / TotalTime : 1;
        ScreenInfoTimeFiller.Fill = burnt;
        mWick.Rect!.Position = mWick.Rect.Position with { X = kTaperEnds - kTaper * burnt };
        if (CurrState != MeetingState.Voting || seconds >= kWarnsAt || seconds >= mWarned) return;
        mWarned = seconds;
        Sounds.PlayAudioClip("Vote_Warning");
        ScreenInfoTimerTxt.Node.Scale = new(1.25f);
        ScreenInfoTimerTxt.Node.ScaleTo(1, 1, 0.3f);
    }

    /// <summary>The living sit first when the meeting begins; afterwards everybody keeps his seat.</summary>
    void PopulatePlayers(List<Player> players, bool isFirst)
    {
        var order = isFirst ? [.. players.OrderBy(player => player.IsDead)] : players;
        int count = Math.Min(order.Count, mSeats.Count), half = Math.Max(1, (count + 1) / 2);
        mTable.Columns = half;
        for (int k = 0; k < mSeats.Count; k++)
        {
            var seat = mSeats[k];
            seat.Node.Active = k < count;
            if (k >= count) continue;
            var player = isFirst ? order[k] : players.Find(known => known.Id == seat.PlayerId) ?? order[k];
            seat.SetPlayer(player, player.Id == PlayerIdCalledMeeting, k % half < half / 2f);
            seat.ShowOrHideVotePanel(false);
            if (isFirst) seat.PopUp(k * kPopsApart);
        }
        if (isFirst) Sounds.PlayAudioClip("Candle_Lit");
    }

    void OfferVotes(bool value)
    {
        value &= Me is { IsAlive: true, IsSpectator: false };
        foreach (var seat in PlayerCardsList) seat.Offer(value);
        SkipVoteBtn.Node.Active = value;
    }

    void AddSkipButton()
    {
        foreach (var vote in SkipVotingGrid.Children) vote.Destroy();
        SkipVoteConfirmPanel.Active = false;
        SkippedText.Node.Active = CurrState == MeetingState.Results;
        mCat.Play(0, "sleep", true);
    }

    public void OnPlayerCardBtnClicked(PlayerCardInfo info)
    {
        if (CurrState != MeetingState.Voting) return;
        Sounds.PlayAudioClip("Card_Tap");
        HideAllVoteConfirmDialogs();
        OfferVotes(true);
        info.Offer(false);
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
        OfferVotes(CurrState == MeetingState.Voting);
    }

    void OnSkipTapped()
    {
        if (CurrState != MeetingState.Voting) return;
        Sounds.PlayAudioClip(AudioClipHandler.ClickDefault);
        HideAllVoteConfirmDialogs();
        OfferVotes(false);
        SkipVoteConfirmPanel.Active = true;
    }

    public void SkipVote()
    {
        if (CurrState != MeetingState.Voting) return;
        Game.SFS.SkipVote();
        ChangeToVotedUI(kSkip);
        CurrState = MeetingState.Skipped;
    }

    void ChangeToVotedUI(string toPlayer)
    {
        Sounds.PlayAudioClip("Vote_Cast");
        HideAllVoteConfirmDialogs();
        OfferVotes(false);
        SkippedText.Node.Active = toPlayer == kSkip;
    }

    public void UpdatePlayerVoted(string player) => SeatOf(player)?.EnableVotedIcon(true);

    public void UpdatePlayerLeft(string player) => SeatOf(player)?.Leave();

    /// <summary>Serves the votes, a row at a time.</summary>
    public void UpdateVotes(List<PlayerVotingResult>? playerWhoGotVotes)
    {
        bool isSecret = Game.GameData.Game?.GameSettings is { AnonymousVotes: true };
        foreach (var result in playerWhoGotVotes ?? [])
        {
            var seat = SeatOf(result.ToPlayerId);
            if (seat is null && result.ToPlayerId != kSkip) continue;
            var colors = isSecret || result.ByPlayers.Count == 0
                ? Enumerable.Repeat(Color.White, result.Count)
                : result.ByPlayers.Select(voter => ClassicFigure.ColorOf(Game.GameData.GetPlayerById(voter)));
            foreach (var color in colors.ToList())
                if (seat != null) seat.AddVote(color);
                else PlayerCardInfo.AddVote(PlayerIconRef, SkipVotingGrid, color);
        }
        Run(ShowVotesInSequence(kRow));
    }

    IEnumerator ShowVotesInSequence(float delay)
    {
        var plates = PlayerCardsList.ToList();
        int skips = SkipVotingGrid.Children.Length, highest = Math.Max(skips, plates.Select(seat => seat.Votes).DefaultIfEmpty().Max());
        if (skips > 0) mCat.Play(0, "happy_long", true);
        for (int row = 0; row < highest; row++)
        {
            PlayerCardInfo.ShowVote(SkipVotingGrid, row, skips, kSkipVote, kBowl);
            foreach (var seat in plates) seat.ShowVote(row);
            Sounds.PlayAudioClip("Card_Tap");
            yield return Wait.Seconds(delay);
        }
    }

    /// <summary>The lights go out; next everybody sees who has to leave.</summary>
    public void ShowEjectedInfo(bool tie, Player? ejectedPlayer, int impostersLeft, string? meetingCalledBy)
    {
        CurrState = MeetingState.Ejected;
        var caller = Game.GameData.GetPlayerById(meetingCalledBy ?? "");
        string text = EjectionNotice.Of(tie, ejectedPlayer, caller, impostersLeft, Game.GameData.Game?.GameSettings is { EjectReveal: true });
        UIManager.Instance.PushBlackOverlayScreen(true, kOverlay);
        UIManager.Instance.CloseScreen(ScreenId.InGameChatScreenId);
        mCanvasGrp.FadeTo(0, kFades).OnEnd(() =>
        {
            UIManager.Instance.CloseScreen(ScreenId.MeetingScreenId, false);
            EjectScreen.Open(caller, ejectedPlayer, text, Timeout);
        });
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
        if (told is NewChatEvent { PlayerChat: { } chat }) SeatOf(chat.PlayerId)?.Talk();
    }
}
