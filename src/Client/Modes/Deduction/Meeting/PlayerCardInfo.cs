using System.Globalization;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>A guest at the table. His whole seat is the button; votes land on his plate.</summary>
public sealed class PlayerCardInfo : Component
{
    const int kNameLength = 12;
    const float kPops = 0.25f, kPopsFrom = -260, kPanelOpens = 0.2f, kPanelShuts = 0.1f, kWords = 0.1f, kStamp = 1.5f, kTalks = 2, kTurns = 12;
    const float kSpeaks = 6, kTalksFrom = 0.6f, kSpeechMargin = 28, kAboveEyes = -94, kBelowNames = -14, kShortWords = 27, kMoreWords = 24, kLongWords = 21;
    /// <summary>So that the highest hat ends below the names of the row above.</summary>
    const float kStandsUp = 0.87f;

    const float kVoteSize = 80, kPlate = 290, kStaysLarge = 1.4f, kAsksLarge = 1.2f;
    static readonly Color sOutSeat = Color.Parse("#6E6894")!.Value;
    static readonly Color sCard = Color.Parse("#FFF7E8")!.Value, sOutCard = Color.Parse("#A9A4C8")!.Value;

    [Field] Button CardBtn = null!, mVoteButton = null!, VoteYesBtn = null!, VoteNoBtn = null!;
    [Field] Skeleton PlayerGraphic = null!, PlayerDeadGraphic = null!;
    [Field] Node mActiveBg = null!, mGuest = null!;
    [Field] Node VotedIcon = null!, ChatIcon = null!, EjectedIcon = null!, ReportedIcon = null!, mLit = null!, mSmoke = null!, mFellow = null!;
    [Field] Node VotingGrid = null!, VoteConfirmPanel = null!, m_levelHolder = null!;
    [Field] FadeGroup mVoteContents = null!;
    [Field] Panel mSpeech = null!;
    [Field] Label PlayerNameTxt = null!, m_levelTxt = null!, mWords = null!;
    [Field] Image mChair = null!, mRunner = null!;
    [Field] Panel mCard = null!;
    [Field] Template PlayerIconRef = null!;

    Player? mPlayer;
    bool mLooksRight;

    public string PlayerId => mPlayer?.Id ?? "";
    public bool IsAlive { get; private set; }

    /// <summary>Between his chair and the names of the row above, beside the usual.</summary>
    public float RoomAbove { get; set; }

    /// <summary>I have pointed at him, and am asked whether I am sure.</summary>
    public bool IsChosen => mActiveBg.Active;

    /// <summary>The heads on his plate, also those that nobody sees yet.</summary>
    public Node[] VotedPlayers => VotingGrid.Children;

    public Action<PlayerCardInfo>? Chosen { get; set; }
    public Action<PlayerCardInfo>? Confirmed { get; set; }
    public Action? Cancelled { get; set; }

    protected override void OnCreated()
    {
        CardBtn.Tapped += () => Safely.Call(Chosen, this);
        mVoteButton.Tapped += () => Safely.Call(Chosen, this);
        VoteYesBtn.Tapped += () => Safely.Call(Confirmed, this);
        VoteNoBtn.Tapped += () => Safely.Call(Cancelled);
    }

    protected override void OnFrame()
    {
        if (mActiveBg.Active) mActiveBg.Angle -= kTurns * Clock.Delta;
    }

    public void SetPlayer(Player player, bool reported, bool looksRight)
    {
        bool isNew = mPlayer != player || IsAlive == player.IsDead;
        (mPlayer, IsAlive, mLooksRight) = (player, player.IsAlive, looksRight);
        PlayerNameTxt.Text = ClassicLooks.NameOf(player, kNameLength);
        mFellow.Active = player.IsDevil && GameManager.GetInstance().GameData.GetMyPlayer() is { IsDevil: true };
        SetLevelInfo(ClassicLooks.LevelOf(player));
        mRunner.Color = ClassicFigure.ColorOf(player);
        ReportedIcon.Active = reported;
        EnableVotedIcon(false);
        ResetVotedPlayers();
        if (isNew) EnableEjectedIcon(player.IsDead);
    }

    void SetLevelInfo(int level) => m_levelTxt.Text = level.ToString(CultureInfo.InvariantCulture);

    /// <summary>Up from behind the table, one after the other.</summary>
    public void PopUp(float after)
    {
        mGuest.Rect!.Position = mGuest.Rect.Position with { Y = kPopsFrom + mGuest.Rect.Position.Y };
        mGuest.Rect.SlideTo(null, mGuest.Rect.Position.Y - kPopsFrom, kPops).After(after).With(Ease.OutBack);
    }

    public void Leave()
    {
        IsAlive = false;
        // a vote for him would be lost
        ShowOrHideVotePanel(false);
        EnableEjectedIcon(true);
        SetPlayerCardTappablility(false);
    }

    /// <summary>Whether I may vote for him now.</summary>
    public void SetPlayerCardTappablility(bool isEnabled) => mVoteButton.Node.Active = CardBtn.Enabled = isEnabled && IsAlive;

    public void ShowOrHideVotePanel(bool shouldShow)
    {
        if (mActiveBg.Active == shouldShow && VoteConfirmPanel.Active == shouldShow) return;
        if (shouldShow) FallSilent();
        mActiveBg.Active = shouldShow;
        Tween.StopAll(VoteConfirmPanel);
        Tween.StopAll(mVoteContents.Node);
        VoteConfirmPanel.Active = true;
        if (shouldShow) (VoteConfirmPanel.Scale, mVoteContents.Alpha) = (new(0, 1), 0);
        VoteConfirmPanel.ScaleTo(shouldShow ? 1 : 0, null, shouldShow ? kPanelOpens : kPanelShuts).OnEnd(() => VoteConfirmPanel.Active = shouldShow);
        mVoteContents.FadeTo(shouldShow ? 1 : 0, kWords);
        if (IsAlive) SetPlayerAnimState(shouldShow ? "scare3" : "idle", true);
    }

    void SetPlayerAnimState(string key, bool loop) => PlayerGraphic.Play(0, key, loop);

    public void EnableVotedIcon(bool enable)
    {
        if (enable && !VotedIcon.Active)
        {
            VotedIcon.Scale = new(kStamp);
            VotedIcon.ScaleTo(1, 1, kPanelOpens).With(Ease.OutBack);
        }
        VotedIcon.Active = enable;
    }

    /// <summary>What could not be read any more is left out, and the words that ask for a vote stay as large as they were.</summary>
    public void BeSmall(bool value)
    {
        m_levelHolder.Scale = value ? Vector2.Zero : Vector2.One;
        mVoteButton.Node.Scale = new(value ? kStaysLarge : 1);
        mVoteContents.Node.Scale = new(value ? kAsksLarge : 1);
        if (value) FallSilent();
    }

    /// <summary>He says something, and in a moment has said it.</summary>
    public void EnableChatIcon(bool enable)
    {
        ChatIcon.Active = enable;
        Unschedule(StopTalking);
        if (enable) Schedule(StopTalking, kTalks);
    }

    /// <summary>His words stand over his eyes, long enough to be read between those of the others; on the table votes land.</summary>
    public void Say(string words)
    {
        mSpeech.Node.Active = true;
        mWords.Text = Label.Escape(words);
        float top = kBelowNames + RoomAbove, height = SpeechHeight(kShortWords);
        if (kAboveEyes + height > top) height = SpeechHeight(kMoreWords);
        if (kAboveEyes + height > top) height = SpeechHeight(kLongWords);
        mSpeech.Rect.Size = mSpeech.Rect.Size with { Y = height };
        mSpeech.Rect.Position = mSpeech.Rect.Position with { Y = MathF.Min(top, kAboveEyes + height) };
        mSpeech.Node.Scale = new(kTalksFrom);
        mSpeech.Node.ScaleTo(1, 1, kPanelOpens).With(Ease.OutBack);
        Unschedule(FallSilent);
        Schedule(FallSilent, kSpeaks);
    }

    float SpeechHeight(float letters)
    {
        mWords.Size = letters;
        return mWords.HeightFor(mSpeech.Rect.Size.X - kSpeechMargin) + kSpeechMargin / 2;
    }

    void FallSilent() => mSpeech.Node.Active = false;

    public void AddVote(Color color) => AddVote(PlayerIconRef, VotingGrid, color);

    /// <summary>Hidden until its turn comes.</summary>
    public static void AddVote(Template icon, Node grid, Color color)
    {
        var vote = icon.Make(grid);
        vote.Get<PlayerIcon>()?.SetPlayerColor(color);
        vote.Active = false;
    }

    public void ResetVotedPlayers()
    {
        foreach (var vote in VotedPlayers) vote.Destroy();
    }

    /// <summary>The next head drops on the plate. Many of them move together.</summary>
    public static void ShowVote(Node grid, int index, int most, float size = kVoteSize, float width = kPlate)
    {
        if (grid.Children.ElementAtOrDefault(index) is not { } vote) return;
        if (grid.Get<GridLayout>() is { } layout) layout.Spacing = new(MathF.Min(-26, (width - size * most) / Math.Max(1, most - 1)), 0);
        vote.Active = true;
        vote.Scale = new(kStamp);
        vote.ScaleTo(1, 1, kPanelOpens).With(Ease.OutBounce);
    }

    public void ShowVote(int row) => ShowVote(VotingGrid, row, VotedPlayers.Length);

    void StopTalking() => EnableChatIcon(false);

    /// <summary>Who is out slumps in a grey chair, and his candle smokes.</summary>
    void EnableEjectedIcon(bool enable)
    {
        mChair.Color = enable ? sOutSeat : ClassicFigure.ColorOf(mPlayer);
        (PlayerGraphic.Node.Active, PlayerDeadGraphic.Node.Active) = (!enable, enable);
        mCard.Color = enable ? sOutCard : sCard;
        mLit.Active = !enable;
        mSmoke.Active = EjectedIcon.Active = enable;
        var figure = enable ? PlayerDeadGraphic : PlayerGraphic;
        figure.ScaleX = mLooksRight ? -1 : 1;
        figure.Node.Scale = new(ReportedIcon.Active && !enable ? kStandsUp : 1);
        string clip = enable ? "killed_head" : ReportedIcon.Active ? "emergency_meeting" : "idle";
        figure.Show(mPlayer, clip, !enable).Forget();
    }
}
