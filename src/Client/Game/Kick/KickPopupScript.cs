/*
 * Follows a vote to kick a player from its start to its result and sends the player's answer to
 * the server. GameManager's events arrive in OnEventRaisedByGameManager, which keeps
 * ProfileManager.isKickRunningOn up to date and passes each vote event to the method for its
 * stage. Names, votes and the time left come from the current room, so the methods cope with a
 * missing room. Between events, OnFrame moves the bar and the countdown towards mEndsAt. The same
 * class serves the page and the strip, and IsStrip picks the texts and whether it opens by itself.
 */
using System.Globalization;
using Protocol.Rooms;
using QZ_MiniTasks;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>The running vote to kick a player, with the number of votes and the buttons to answer.</summary>
public sealed class KickPopupScript : Component
{
    /// <summary>
    /// Seconds for which the result stays visible before Hide runs.
    /// </summary>
    public const float ResultTime = 5;
    /// <summary>
    /// A stamp appears at 1.6 times its size and shrinks to normal within 0.2 seconds.
    /// </summary>
    const float kStampStartScale = 1.6f, kStampTime = 0.2f;

    /// <summary>If both are true, this is the page beside the chat. If only isUIForHS is true, it is a strip that appears by itself.</summary>
    [Field] bool isUIForHS = true, isUIForMM = true;
    [Field] Node mContainer = null!;
    [Field] Label mMessage = null!;
    /// <summary>
    /// A layout may lack the nullable fields here and below, so they are checked for null before
    /// each use.
    /// </summary>
    [Field] Label? mVotes, mTargetName, mEnds, mBottomInfo;
    [Field] PlayerIcon? playerIcon, kickByPlayerIcon;
    [Field] Node? mYesStamp, mNoStamp;
    [Field] Slider mBar = null!;
    [Field] Button mConfirm = null!, mCancel = null!;

    string mStarter = "", mTarget = "";
    /// <summary>
    /// OnFrame works only while mSecondsLeft is above 0. mDuration starts at 1 because ShowTime
    /// divides by it.
    /// </summary>
    float mSecondsLeft, mDuration = 1;
    /// <summary>
    /// The seconds last passed to the countdown, so that its text isn't formatted anew in each
    /// frame.
    /// </summary>
    int? mShownSeconds;
    /// <summary>
    /// When the vote ends, on the scale of Clock.AppNow.
    /// </summary>
    double mEndsAt;

    static GameManager Game => GameManager.GetInstance();
    static Game? Room => Game.GameData.Game;

    bool IsStrip => isUIForHS && !isUIForMM;

    /// <summary>True while a vote is running in which the player can still answer.</summary>
    public bool AwaitsMe => Game.ProfileManager.isKickRunningOn && mConfirm.Node.Active;

    public bool IsKickActiveUIShown() => mContainer.Active;

    protected override void OnCreated()
    {
        // Stays subscribed until the component is destroyed, so votes are also followed while it
        // is disabled.
        Game.RaiseEvent += OnEventRaisedByGameManager;
        mConfirm.Text = CONFIRM;
        mCancel.Text = CANCEL;
        mConfirm.Tapped += OnConfirmBtnTap;
        mCancel.Tapped += OnCancelBtnTap;
    }

    protected override void OnDestroyed() => Game.RaiseEvent -= OnEventRaisedByGameManager;

    protected override void OnDisabled() => Hide();

    protected override void OnFrame()
    {
        if (mSecondsLeft > 0) ShowTime();
    }

    public void OnEventRaisedByGameManager(string eventName, CoreEvent? gameEvent)
    {
        if (gameEvent is DisconnectedEvent)
        {
            // The player may miss the end of the vote, and couldn't start another one then.
            Game.ProfileManager.isKickRunningOn = false;
            Hide();
            return;
        }
        if (gameEvent is not (VoteKickStartedEvent or VoteKickUpdatedEvent or VoteKickEndedEvent)) return;
        // Set before the check for eliminated players, so the flag is right for them, too. An
        // update also sets it, which covers a player who missed the start.
        Game.ProfileManager.isKickRunningOn = gameEvent is not VoteKickEndedEvent;
        // Only living players can vote.
        if (Game.GameData.GetCurrentGamePlayer() is { IsAlive: false }) Hide();
        else if (gameEvent is VoteKickStartedEvent started) OnKickEventStarted(started);
        else if (gameEvent is VoteKickEndedEvent ended) OnKickEventEnded(ended);
        else OnKickEventUpdated();
    }

    public void OnKickEventStarted(VoteKickStartedEvent started)
    {
        // The result of the previous vote may still have a Hide pending, which would close this
        // vote.
        Unschedule(Hide);
        mStarter = started.StartedByPlayerId;
        // The event names only the starter here, so the target is read from the state of the room.
        mTarget = Room?.KickByVotesState?.ToPlayer ?? "";
        // Each player can start one vote per match. The server ignores a second one.
        if (mStarter == Game.GameData.GetMyPlayer()?.Id) Game.ProfileManager.iKickRemainingCount = 0;
        mDuration = Room?.TimeLeftStartForTimerType(TimerType.KICK_VOTE_IN) ?? 1;
        // The end is stored as a point in time, so the time left stays right even if no frames run
        // in between.
        mEndsAt = Clock.AppNow + (Room?.TimeLeftForTimerType(TimerType.KICK_VOTE_IN) ?? 0);
        ShowTime();
        if (mTargetName != null) mTargetName.Text = NameOf(mTarget);
        playerIcon?.SetPlayerColor(Find(mTarget)?.Avatar?.Color);
        kickByPlayerIcon?.SetPlayerColor(Find(mStarter)?.Avatar?.Color);
        // Players can't vote about themselves.
        ShowButtons(mTarget != Game.GameData.GetMyPlayer()?.Id);
        ShowOrHideVoteStateStampIcon(yes: false, no: false);
        SetBottomInfoText(IsStrip ? "" : VOTE_TO_KICK_PLAYER);
        // The strip opens only if the match has votes in play. The page is left as it is, for
        // KickScreen to open.
        if (IsStrip) ShowOrHideKickActivelyRunningState(MatchTraits.Current.VotesInPlay);
        // Must come last: for a player who has already voted, it hides the buttons and clears the
        // bottom text set above.
        OnKickEventUpdated();
    }

    public void OnKickEventUpdated()
    {
        if (Room?.KickByVotesState is not { } vote) return;
        // Votes beyond the needed number aren't shown: 5 votes with 4 needed give 4/4.
        string count = $"{Math.Min(vote.KickVotes.Length, vote.VotesNeeded)}/{vote.VotesNeeded}";
        if (mVotes != null) mVotes.Text = $"{VOTES}\n[{count}]";
        // Players see the braces, too.
        mMessage.Text = IsStrip ? Format(VOTE_TO_KICK, NameOf(mTarget), "{" + count + "}") : Format(KICK_STARTED, NameOf(mStarter));
        string? me = Game.GameData.GetMyPlayer()?.Id;
        // Whoever started the vote counts as having voted yes, even if the list of votes doesn't
        // contain them.
        if (me == mStarter || vote.KickVotes.Contains(me)) ShowMyVote(isYes: true);
        else if (vote.SkipVotes.Contains(me)) ShowMyVote(isYes: false);
    }

    public void OnKickEventEnded(VoteKickEndedEvent ended)
    {
        // Moving the end to now makes ShowTime find 0 seconds, which fills the bar and stops the
        // updates in OnFrame.
        mEndsAt = Clock.AppNow;
        ShowTime();
        ShowButtons(false);
        ShowOrHideVoteStateStampIcon(yes: false, no: false);
        // If the player stays, the id is empty.
        bool wasKicked = Find(ended.KickedPlayerId) != null;
        SetBottomInfoText(wasKicked ? Format(KICKED_OUT, NameOf(ended.KickedPlayerId)) : INSUFFICENT_VOTES);
        Schedule(Hide, ResultTime);
    }

    /// <summary>
    /// A yes is sent as the id of the target, a no as Player.SKIP.
    /// </summary>
    public void OnConfirmBtnTap() => Vote(mTarget);
    public void OnCancelBtnTap() => Vote(Player.SKIP);

    public void Hide()
    {
        // Drops a Hide that is still scheduled, so it can't close a vote that opens later.
        Unschedule(Hide);
        ShowOrHideKickActivelyRunningState(false);
    }

    /// <summary>
    /// Changes only what is visible. The vote, its flag and its countdown go on.
    /// </summary>
    public void ShowOrHideKickActivelyRunningState(bool value) => mContainer.Active = value;

    public void ShowOrHideVoteStateStampIcon(bool yes, bool no)
    {
        Stamp(mYesStamp, yes);
        Stamp(mNoStamp, no);
    }

    public void SetBottomInfoText(string text)
    {
        if (mBottomInfo != null) mBottomInfo.Text = text;
    }

    public void SetRemaingVotingTimeText(int seconds)
    {
        if (mEnds != null && seconds != mShownSeconds) mEnds.Text = Format(VOTING_ENDS_IN, seconds);
        mShownSeconds = seconds;
    }

    void Vote(string answer)
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        Game.SFS.VoteToKickPlayer(answer);
        // Shows the answer at once, without waiting for the server's next update.
        ShowMyVote(isYes: answer != Player.SKIP);
    }

    void ShowMyVote(bool isYes)
    {
        ShowButtons(false);
        SetBottomInfoText("");
        ShowOrHideVoteStateStampIcon(yes: isYes, no: !isYes);
    }

    void ShowButtons(bool value) => mConfirm.Node.Active = mCancel.Node.Active = value;

    /// <summary>Shows the time left. It is read from the clock, since the vote goes on while the chat is closed.</summary>
    void ShowTime()
    {
        // Kept at 0 or above, so the bar doesn't pass 1 when the clock has gone beyond the end.
        mSecondsLeft = (float)Math.Max(0, mEndsAt - Clock.AppNow);
        // The bar fills as time runs out: with 12 of 30 seconds left it stands at 1 - 12 / 30 =
        // 0.6.
        mBar.Value = 1 - mSecondsLeft / mDuration;
        // The cast cuts off the fraction, so 12.9 shows as 12, and the last second shows as 0.
        SetRemaingVotingTimeText((int)mSecondsLeft);
    }

    static void Stamp(Node? stamp, bool isShown)
    {
        // Each update sets the stamps again, so an unchanged one must return here or its animation
        // would restart.
        if (stamp == null || stamp.Active == isShown) return;
        stamp.Active = isShown;
        stamp.Scale = new(kStampStartScale);
        stamp.ScaleTo(1, 1, kStampTime).With(Ease.OutBack);
    }

    static Player? Find(string id) => Room?.FindPlayer(id);
    /// <summary>
    /// Gives an empty text for somebody who is not in the room.
    /// </summary>
    static string NameOf(string id) => Label.Escape(Find(id)?.Avatar?.DisplayName ?? "");
    static string Format(string format, params object[] values) => string.Format(CultureInfo.InvariantCulture, format, values);
}
