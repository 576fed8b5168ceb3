using System.Collections;
using System.Globalization;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>Shows the name of the room that the player is in, messages about what has just happened, and the number of spectators.</summary>
public sealed class InGameManager : Component
{
    const float kHiddenSignY = -120, kSignSlideTime = 0.3f, kMessageSlideTime = 0.5f, kHiddenMessageY = -260, kMaxSeekerWidth = 260, kMaxVictimWidth = 410;

    [Field] Node mRoomSign = null!, imgObjectiveBg = null!, mHideSeekKillInfo = null!;
    [Field] Label txtRoomName = null!, txtObjective = null!, mDevilInfo = null!, mKilledPlayerInfo = null!;
    [Field] Image mDevilIcon = null!, mPlayerIcon = null!;
    [Field] Node m_spectorCountHolder = null!;
    [Field] Label m_numberOfSpectatorCnt = null!;

    /// <summary>The highest id of a room whose name is shown on the sign. The prison's yard and the mansion's hallways have higher ids.</summary>
    const int kLastRoomId = 36;

    /// <summary>Value of <see cref="iRoomID"/> while the player is outside of all rooms.</summary>
    internal const int kNoRoom = -1;

    /// <summary>
    /// Position for a message that would otherwise cover the hatch out of the cell: above the player's head and beside the task list. Relative to the middle of
    /// the screen's upper edge.
    /// </summary>
    static readonly Vector2 sRaisedPosition = new(120, -300);

    Routine? mMessageRoutine;
    string? sCurrentRoomName;
    string mStandingMessage = "";
    Vector2 mSignPosition, mUsualPosition;

    /// <summary>Position where the message is or is moving to. It also changes with the shape of the window.</summary>
    Vector2 mTargetPosition;

    /// <summary>True while the message is shown above the player, so that it doesn't cover the hatch of the maze.</summary>
    bool mIsRaised;

    public static InGameManager? Instance { get; private set; }

    public int iRoomID { get; private set; } = kNoRoom;

    /// <summary>True while a message is shown or about to be.</summary>
    public bool IsMessageShown => IsTemporaryMessageShown || imgObjectiveBg.Active;

    /// <summary>True while a temporary message is shown or about to be.</summary>
    public bool IsTemporaryMessageShown => mMessageRoutine is { IsRunning: true };

    /// <summary>Message that is shown whenever there is no temporary one; empty for none.</summary>
    public string StandingMessage
    {
        get => mStandingMessage;
        set
        {
            string before = mStandingMessage;
            if (value == before) return;
            mStandingMessage = value;
            if (before.Length == 0)
            {
                // A new standing message tells what to do now, which matters more than older news.
                Stop(mMessageRoutine);
                ShowStandingMessage();
                return;
            }
            // When the temporary message ends, the standing one is shown, or the panel hidden.
            if (IsTemporaryMessageShown) return;
            if (value.Length > 0) txtObjective.Text = value;
            else HideConsoleMessage();
        }
    }

    Vector2 MessagePosition => mIsRaised ? sRaisedPosition + new Vector2(0, Screen.Size.Y) : mUsualPosition;
    float HiddenMessageY => mIsRaised ? Screen.Size.Y : kHiddenMessageY;

    protected override void OnCreated() => Instance = this;

    protected override void OnFirstFrame()
    {
        mSignPosition = mRoomSign.Rect!.Position;
        mUsualPosition = imgObjectiveBg.Rect!.Position;
        mRoomSign.Rect.Position = mSignPosition with { Y = kHiddenSignY };
        imgObjectiveBg.Active = false;
    }

    protected override void OnFrame()
    {
        if (CopRobberMazeScript.IsHatchCoveredBy(UsualBox)) mIsRaised = true;
        // The message stays above until it is hidden, since on the way down it would cross the player.
        else if (!imgObjectiveBg.Active) mIsRaised = false;
        if (MessagePosition == mTargetPosition) return;
        mTargetPosition = MessagePosition;
        bool isSlidingOut = !IsTemporaryMessageShown && mStandingMessage.Length == 0;
        if (!imgObjectiveBg.Active || isSlidingOut) return;
        Tween.StopAll(imgObjectiveBg);
        imgObjectiveBg.Rect!.SlideTo(MessagePosition.X, MessagePosition.Y, kMessageSlideTime);
    }

    /// <summary>The part of the screen that the message would cover at its usual position.</summary>
    Box UsualBox
    {
        get
        {
            var rect = imgObjectiveBg.Rect!;
            float x = rect.Box.X + mUsualPosition.X - rect.Position.X;
            // The message is anchored to the lower edge of the screen, so its Y needs no conversion.
            return rect.Box with { X = x, Y = mUsualPosition.Y };
        }
    }

    protected override void OnEnabled() => Schedule(CheckForSpectatorCount, after: 0, every: 1);

    protected override void OnDisabled() => Unschedule(CheckForSpectatorCount);

    void CheckForSpectatorCount()
    {
        int spectators = GameManager.GetInstance().GameData.Game?.SpectatorCount ?? 0;
        m_spectorCountHolder.Active = spectators > 0;
        if (spectators > 0) m_numberOfSpectatorCnt.Text = spectators.ToString(CultureInfo.InvariantCulture);
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    /// <summary>Shows the name of the room that the player has entered. Between rooms the sign slides away.</summary>
    public void UpdateRoomName(string name, int id)
    {
        if (name == sCurrentRoomName) return;
        sCurrentRoomName = name;
        iRoomID = id;
        bool isRoom = name.Length > 0 && id <= kLastRoomId;
        if (isRoom)
        {
            txtRoomName.Text = name.ToUpperInvariant();
            // The player's figure babbles when it enters a room. Spectators stay silent.
            if (GameManager.GetInstance().GetMyClassicFigure() is PlayerController { Player.IsSpectator: false } me)
                me.PlayerVoiceController.PlayRandomGiberrishClip();
        }
        Tween.StopAll(mRoomSign);
        mRoomSign.Rect!.SlideTo(x: null, isRoom ? mSignPosition.Y : kHiddenSignY, kSignSlideTime);
    }

    /// <summary>Shows a message, with the icon of the player whom it is about, if there is one.</summary>
    public void ShowMessageAbout(Player? about, string words, float stays = 4) =>
        InitConsoleMessage(words, showDelay: 0, hideDelay: stays, devil: null, killedPlayer: about);

    /// <summary>Shows a message that a seeker has found a player, with the room and the icons of both.</summary>
    public void ShowFind(Player? seeker, Player found, string roomName) =>
        InitConsoleMessage(msg: "", showDelay: 0, hideDelay: 4, seeker, found, roomName);

    /// <summary>
    /// Shows a message for some seconds, in place of the last one. Ignored for spectators, during the local player's race in a maze, and while the HUD is
    /// hidden.
    /// </summary>
    /// <param name="msg">The text. Unused if a seeker has found somebody: that message consists of the names.</param>
    /// <param name="devil">The seeker who has found somebody, see <see cref="ShowFind"/>; else null.</param>
    /// <param name="killedPlayer">The player whose icon stands beside the message; null for none.</param>
    public void InitConsoleMessage(string msg, float showDelay, float hideDelay, Player? devil = null, Player? killedPlayer = null, string roomName = "")
    {
        if (MazeManagerScript.IsRunning || MazeManagerScript.IsResultShown || !Node.IsActive) return;
        Stop(mMessageRoutine);
        if (GameManager.GetInstance().GameData.GetMyPlayer() is { IsSpectator: true }) HideConsoleMessage();
        else mMessageRoutine = Run(ConsoleMessage(msg, showDelay, hideDelay, devil, killedPlayer, roomName));
    }

    IEnumerator ConsoleMessage(string msg, float showDelay, float hideDelay, Player? devil, Player? killedPlayer, string roomName)
    {
        yield return Wait.Seconds(showDelay);
        ShowConsoleMessage(msg, devil, killedPlayer, roomName);
        yield return Wait.Seconds(hideDelay);
        ShowStandingMessage();
    }

    /// <summary>Shows the standing message in place of a temporary one. If there is none, hides the panel.</summary>
    void ShowStandingMessage()
    {
        if (mStandingMessage.Length > 0) ShowConsoleMessage(mStandingMessage, devil: null, about: null, roomName: "");
        else HideConsoleMessage();
    }

    /// <param name="devil">The seeker who has found the player; null for any other message.</param>
    /// <param name="about">The player whom the message is about, such as one who was found, or a freed robber; null for plain text.</param>
    void ShowConsoleMessage(string msg, Player? devil, Player? about, string roomName)
    {
        bool isPlainText = about is null;
        // The last message may still be sliding out.
        Tween.StopAll(imgObjectiveBg);
        // A message that is shown again, e.g. after repeated taps, stays in place so that it can be read.
        bool isThere = imgObjectiveBg.Active && isPlainText && txtObjective.Text == msg;
        imgObjectiveBg.Active = true;
        if (!isThere) imgObjectiveBg.Rect!.Position = MessagePosition with { Y = HiddenMessageY };
        mHideSeekKillInfo.Active = !isPlainText;
        txtObjective.Text = isPlainText ? msg : "";
        if (about != null)
        {
            if (devil != null) ShowKillInfoInHideAndSeekToAllPlayers(devil, killed: about, roomName);
            else ShowPumbleWithMsg(pumblePlayer: about, msg);
        }
        imgObjectiveBg.Rect!.SlideTo(MessagePosition.X, MessagePosition.Y, kMessageSlideTime).With(Ease.OutBack);
        QZ_SoundManager.Instance.PlayUnlessHeard("Hint_Slide");
    }

    void ShowPumbleWithMsg(Player pumblePlayer, string msg)
    {
        mDevilIcon.Node.Active = mDevilInfo.Node.Active = false;
        mPlayerIcon.Color = ClassicFigure.ColorOf(pumblePlayer);
        SetText(mKilledPlayerInfo, msg, kMaxSeekerWidth + kMaxVictimWidth);
    }

    void ShowKillInfoInHideAndSeekToAllPlayers(Player devil, Player killed, string roomName)
    {
        mDevilIcon.Node.Active = mDevilInfo.Node.Active = true;
        mPlayerIcon.Color = ClassicFigure.ColorOf(killed);
        mDevilIcon.Color = ClassicFigure.ColorOf(devil);
        SetText(mDevilInfo, ScriptLocalization.Format("DEVIL_KILLED_MSG", NameOf(devil)), kMaxSeekerWidth);
        string victim = NameOf(killed);
        if (roomName.Length > 0) victim = ScriptLocalization.Format("DEVIL_KILLED_PLYR_MSG", victim, roomName);
        SetText(mKilledPlayerInfo, victim, kMaxVictimWidth);

        static string NameOf(Player player) => ClassicLooks.NameOf(player, limit: 14);
    }

    /// <summary>Sets the text and makes the label only as wide as the text needs, so that the icons stand beside the names.</summary>
    static void SetText(Label label, string words, float maxWidth)
    {
        label.Text = words;
        label.Rect.Size = label.Rect.Size with { X = Math.Min(label.WantedWidth, maxWidth) };
    }

    void HideConsoleMessage() => imgObjectiveBg.Rect!.SlideTo(x: null, HiddenMessageY, kMessageSlideTime).OnEnd(() => imgObjectiveBg.Active = false);
}
