using System.Globalization;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>A player's seat at the meeting. A tap chooses the player, and the votes for them appear on the plate.</summary>
public sealed class PlayerCardInfo : Component
{
    const int kNameLength = 12;
    const float kPopTime = 0.25f, kPopStartY = -260, kPanelOpenTime = 0.2f, kPanelCloseTime = 0.1f;
    const float kTextFadeTime = 0.1f, kStampScale = 1.5f, kChatIconTime = 2, kTurnSpeed = 12;
    const float kSpeechTime = 6, kSpeechStartScale = 0.6f, kSpeechMargin = 28, kSpeechBottom = -94, kSpeechTop = -14;
    const float kLargeTextSize = 27, kMediumTextSize = 24, kSmallTextSize = 21;

    /// <summary>Scale of the player who has called the meeting and stands up. At this size even a tall hat ends below the names of the row above.</summary>
    const float kStandingScale = 0.87f;

    const float kVoteSize = 80, kPlateWidth = 290, kVoteButtonScale = 1.4f, kConfirmTextScale = 1.2f;

    /// <summary>Distance between two votes on a plate; smaller if there are many. Negative, since the votes overlap.</summary>
    const float kVoteSpacing = -26;
    static readonly Color sDeadSeat = Color.Parse("#6E6894")!.Value;
    static readonly Color sCard = Color.Parse("#FFF7E8")!.Value, sDeadCard = Color.Parse("#A9A4C8")!.Value;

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

    /// <summary>Additional space above the seat, which speech bubbles may fill.</summary>
    public float SpaceAbove { get; set; }

    /// <summary>True while the local player is asked to confirm a vote for this player.</summary>
    public bool IsChosen => mActiveBg.Active;

    /// <summary>The votes on the plate, including those that haven't been revealed.</summary>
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
        if (mActiveBg.Active) mActiveBg.Angle -= kTurnSpeed * Clock.Delta;
    }

    /// <param name="reported">True if the player has called the meeting.</param>
    public void SetPlayer(Player player, bool reported, bool looksRight)
    {
        bool hasChanged = mPlayer != player || IsAlive != player.IsAlive;
        mPlayer = player;
        IsAlive = player.IsAlive;
        mLooksRight = looksRight;
        PlayerNameTxt.Text = ClassicLooks.NameOf(player, kNameLength);
        mFellow.Active = player.IsDevil && GameManager.GetInstance().GameData.GetMyPlayer() is { IsDevil: true };
        SetLevelInfo(ClassicLooks.LevelOf(player));
        mRunner.Color = ClassicFigure.ColorOf(player);
        ReportedIcon.Active = reported;
        EnableVotedIcon(false);
        ResetVotedPlayers();
        // Only after a change, since this starts the figure's animation anew.
        if (hasChanged) EnableEjectedIcon(player.IsDead, hasCalledMeeting: reported);
    }

    void SetLevelInfo(int level) => m_levelTxt.Text = level.ToString(CultureInfo.InvariantCulture);

    /// <summary>Makes the player pop up from behind the table.</summary>
    public void PopUp(float after)
    {
        float endY = mGuest.Rect!.Position.Y;
        mGuest.Rect.Position = mGuest.Rect.Position with { Y = endY + kPopStartY };
        mGuest.Rect.SlideTo(x: null, endY, kPopTime).After(after).With(Ease.OutBack);
    }

    public void Leave()
    {
        IsAlive = false;
        // A vote for the player would be lost.
        ShowOrHideVotePanel(false);
        EnableEjectedIcon(isDead: true);
        SetPlayerCardTappablility(false);
    }

    /// <summary>Allows or forbids votes for the player. The dead can't be chosen.</summary>
    public void SetPlayerCardTappablility(bool isEnabled) => mVoteButton.Node.Active = CardBtn.Enabled = isEnabled && IsAlive;

    /// <summary>Opens or closes the panel on which the local player confirms a vote for this player.</summary>
    public void ShowOrHideVotePanel(bool shouldShow)
    {
        if (mActiveBg.Active == shouldShow && VoteConfirmPanel.Active == shouldShow) return;
        Tween.StopAll(VoteConfirmPanel);
        Tween.StopAll(mVoteContents.Node);
        if (shouldShow) OpenVotePanel();
        else CloseVotePanel();
    }

    void OpenVotePanel()
    {
        HideSpeech();
        mActiveBg.Active = true;
        VoteConfirmPanel.Active = true;
        VoteConfirmPanel.Scale = new(0, 1);
        VoteConfirmPanel.ScaleTo(1, y: null, kPanelOpenTime);
        mVoteContents.Alpha = 0;
        mVoteContents.FadeTo(1, kTextFadeTime);
        if (IsAlive) SetPlayerAnimState("scare3", loop: true);
    }

    void CloseVotePanel()
    {
        mActiveBg.Active = false;
        VoteConfirmPanel.ScaleTo(0, y: null, kPanelCloseTime).OnEnd(() => VoteConfirmPanel.Active = false);
        mVoteContents.FadeTo(0, kTextFadeTime);
        if (IsAlive) SetPlayerAnimState("idle", loop: true);
    }

    void SetPlayerAnimState(string key, bool loop) => PlayerGraphic.Play(track: 0, key, loop);

    public void EnableVotedIcon(bool enable)
    {
        if (enable && !VotedIcon.Active)
        {
            VotedIcon.Scale = new(kStampScale);
            VotedIcon.ScaleTo(1, 1, kPanelOpenTime).With(Ease.OutBack);
        }
        VotedIcon.Active = enable;
    }

    /// <summary>Adapts the seat to a smaller table: hides what would be unreadable, and keeps the texts for voting large.</summary>
    public void SetSmall(bool value)
    {
        m_levelHolder.Scale = value ? Vector2.Zero : Vector2.One;
        mVoteButton.Node.Scale = new(value ? kVoteButtonScale : 1);
        mVoteContents.Node.Scale = new(value ? kConfirmTextScale : 1);
        if (value) HideSpeech();
    }

    /// <summary>Shows the chat icon for a moment, or hides it.</summary>
    public void EnableChatIcon(bool enable)
    {
        ChatIcon.Active = enable;
        Unschedule(HideChatIcon);
        if (enable) Schedule(HideChatIcon, kChatIconTime);
    }

    /// <summary>Shows a chat message in a speech bubble for some seconds. Long messages get smaller text.</summary>
    public void Say(string words)
    {
        mSpeech.Node.Active = true;
        mWords.Text = Label.Escape(words);
        float top = kSpeechTop + SpaceAbove;
        float height = SetTextSize(kLargeTextSize);
        if (kSpeechBottom + height > top) height = SetTextSize(kMediumTextSize);
        if (kSpeechBottom + height > top) height = SetTextSize(kSmallTextSize);
        mSpeech.Rect.Size = mSpeech.Rect.Size with { Y = height };
        mSpeech.Rect.Position = mSpeech.Rect.Position with { Y = MathF.Min(top, kSpeechBottom + height) };
        mSpeech.Node.Scale = new(kSpeechStartScale);
        mSpeech.Node.ScaleTo(1, 1, kPanelOpenTime).With(Ease.OutBack);
        Unschedule(HideSpeech);
        Schedule(HideSpeech, kSpeechTime);
    }

    /// <summary>Sets the size of the text in the speech bubble, and returns the height that the bubble needs for it.</summary>
    float SetTextSize(float textSize)
    {
        mWords.Size = textSize;
        return mWords.HeightFor(mSpeech.Rect.Size.X - kSpeechMargin) + kSpeechMargin / 2;
    }

    void HideSpeech() => mSpeech.Node.Active = false;

    public void AddVote(Color color) => AddVote(PlayerIconRef, VotingGrid, color);

    /// <summary>Adds a vote, which stays hidden until it is revealed.</summary>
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

    /// <summary>Reveals one of the votes on a plate. If there are many, they are placed closer together.</summary>
    public static void ShowVote(Node grid, int index, int count, float size = kVoteSize, float width = kPlateWidth)
    {
        if (grid.Children.ElementAtOrDefault(index) is not { } vote) return;
        if (grid.Get<GridLayout>() is { } layout)
        {
            float spacingToFit = (width - size * count) / Math.Max(1, count - 1);
            layout.Spacing = new(MathF.Min(kVoteSpacing, spacingToFit), 0);
        }
        vote.Active = true;
        vote.Scale = new(kStampScale);
        vote.ScaleTo(1, 1, kPanelOpenTime).With(Ease.OutBounce);
    }

    public void ShowVote(int index) => ShowVote(VotingGrid, index, VotedPlayers.Length);

    void HideChatIcon() => EnableChatIcon(false);

    /// <summary>Shows the player as dead, in a grey chair with a smoking candle, or as alive. A living player who has called the meeting stands.</summary>
    void EnableEjectedIcon(bool isDead, bool hasCalledMeeting = false)
    {
        mChair.Color = isDead ? sDeadSeat : ClassicFigure.ColorOf(mPlayer);
        PlayerGraphic.Node.Active = !isDead;
        PlayerDeadGraphic.Node.Active = isDead;
        mCard.Color = isDead ? sDeadCard : sCard;
        mLit.Active = !isDead;
        mSmoke.Active = EjectedIcon.Active = isDead;
        if (isDead) ShowFigure(PlayerDeadGraphic, "killed_head", scale: 1, loop: false);
        else if (hasCalledMeeting) ShowFigure(PlayerGraphic, "emergency_meeting", kStandingScale, loop: true);
        else ShowFigure(PlayerGraphic, "idle", scale: 1, loop: true);
    }

    void ShowFigure(Skeleton figure, string clip, float scale, bool loop)
    {
        figure.ScaleX = mLooksRight ? -1 : 1;
        figure.Node.Scale = new(scale);
        figure.Show(mPlayer, clip, loop).Forget();
    }
}
