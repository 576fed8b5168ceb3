using System.Collections;
using System.Globalization;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>Says in which room I am, and what has just happened.</summary>
public sealed class InGameManager : Component
{
    const float kAway = -120, kRoomTime = 0.3f, kConsoleTime = 0.5f, kConsoleAway = -260, kWidestWho = 260, kWidestWhom = 410;

    [Field] Node mRoomSign = null!, imgObjectiveBg = null!, mHideSeekKillInfo = null!;
    [Field] Label txtRoomName = null!, txtObjective = null!, mDevilInfo = null!, mKilledPlayerInfo = null!;
    [Field] Image mDevilIcon = null!, mPlayerIcon = null!;
    [Field] Node m_spectorCountHolder = null!;
    [Field] Label m_numberOfSpectatorCnt = null!;

    /// <summary>What lies between the rooms has a name, but no sign.</summary>
    const int kLastRoom = 36;

    /// <summary>Above my head and beside the tasks, seen from the middle of the upper edge.</summary>
    static readonly Vector2 sConsoleAbove = new(120, -300);

    Routine? mConsole;
    string? sCurrentRoomName;
    string mStanding = "";
    Vector2 mRoomStands, mConsoleStands;

    /// <summary>Where the line lies, or is on its way to. A window of another shape moves it, too.</summary>
    Vector2 mConsoleGoes;

    /// <summary>It lies above me, because it has hidden the hatch of which it speaks.</summary>
    bool mIsConsoleUp;

    public static InGameManager? Instance { get; private set; }

    public int iRoomID { get; private set; } = -1;

    /// <summary>Something is there to be read, or on its way.</summary>
    public bool IsSpeaking => HasNews || imgObjectiveBg.Active;

    /// <summary>The same, but for what stands there all the time.</summary>
    public bool HasNews => mConsole is { IsRunning: true };

    /// <summary>What is to be read as long as there are no news; empty: nothing.</summary>
    public string Standing
    {
        get => mStanding;
        set
        {
            if (value == mStanding) return;
            bool isThere = mStanding.Length > 0 && value.Length > 0;
            mStanding = value;
            // what was new before matters less than how I get out of here
            if (!isThere && value.Length > 0) Stop(mConsole);
            if (HasNews) return;
            if (isThere) txtObjective.Text = value;
            else BeQuiet();
        }
    }

    Vector2 ConsolePlace => mIsConsoleUp ? sConsoleAbove + new Vector2(0, Screen.Size.Y) : mConsoleStands;
    float ConsoleAwayY => mIsConsoleUp ? Screen.Size.Y : kConsoleAway;

    protected override void OnCreated() => Instance = this;

    protected override void OnFirstFrame()
    {
        (mRoomStands, mConsoleStands) = (mRoomSign.Rect!.Position, imgObjectiveBg.Rect!.Position);
        mRoomSign.Rect.Position = mRoomStands with { Y = kAway };
        imgObjectiveBg.Active = false;
    }

    protected override void OnFrame()
    {
        if (CopRobberMazeScript.IsUnder(BoxBelow)) mIsConsoleUp = true;
        // not before it has gone: on its way down it would pass over me
        else if (!imgObjectiveBg.Active) mIsConsoleUp = false;
        if (ConsolePlace == mConsoleGoes) return;
        mConsoleGoes = ConsolePlace;
        // what is on its way out goes on
        if (!imgObjectiveBg.Active || (!HasNews && mStanding.Length == 0)) return;
        Tween.StopAll(imgObjectiveBg);
        imgObjectiveBg.Rect!.SlideTo(ConsolePlace.X, ConsolePlace.Y, kConsoleTime);
    }

    /// <summary>What the line covers where it usually stands, wherever it is now.</summary>
    Box BoxBelow
    {
        get
        {
            var rect = imgObjectiveBg.Rect!;
            return rect.Box with { X = rect.Box.X + mConsoleStands.X - rect.Position.X, Y = mConsoleStands.Y };
        }
    }

    protected override void OnEnabled() => Schedule(CheckForSpectatorCount, 0, 1);

    protected override void OnDisabled() => Unschedule(CheckForSpectatorCount);

    void CheckForSpectatorCount()
    {
        int watchers = GameManager.GetInstance().GameData.Game?.SpectatorCount ?? 0;
        m_spectorCountHolder.Active = watchers > 0;
        if (watchers > 0) m_numberOfSpectatorCnt.Text = watchers.ToString(CultureInfo.InvariantCulture);
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    /// <summary>Between rooms the sign slides away.</summary>
    public void UpdateRoomName(string name, int id)
    {
        if (name == sCurrentRoomName) return;
        (sCurrentRoomName, iRoomID) = (name, id);
        bool isRoom = name.Length > 0 && id <= kLastRoom;
        if (isRoom)
        {
            txtRoomName.Text = name.ToUpperInvariant();
            // who only watches has nothing to say there
            if (GameManager.GetInstance().GetMyClassicFigure() is PlayerController { Player.IsSpectator: false } me)
                me.PlayerVoiceController.PlayRandomGiberrishClip();
        }
        Tween.StopAll(mRoomSign);
        mRoomSign.Rect!.SlideTo(null, isRoom ? mRoomStands.Y : kAway, kRoomTime);
    }

    /// <summary>Words beside the head of whom they are about, or alone.</summary>
    public void TellOf(Player? about, string words, float stays = 4) => InitConsoleMessage(words, 0, stays, null, about);

    /// <summary>Both heads: the seeker has found him, in that room.</summary>
    public void TellFind(Player? seeker, Player found, string roomName) => InitConsoleMessage("", 0, 4, seeker, found, roomName);

    /// <summary>A line that comes up from below and goes again. The newest counts. Nobody reads in a maze, or while robbers break out.</summary>
    /// <param name="devil">The seeker of a find, as <see cref="TellFind"/> tells it.</param>
    /// <param name="killedPlayer">Whose head stands beside the words, whatever has happened to him.</param>
    public void InitConsoleMessage(string msg, float showDelay, float hideDelay, Player? devil = null, Player? killedPlayer = null, string roomName = "")
    {
        if (MazeManagerScript.IsRunning || MazeManagerScript.IsDecided || !Node.IsActive) return;
        Stop(mConsole);
        if (GameManager.GetInstance().GameData.GetMyPlayer() is { IsSpectator: true }) HideConsoleMessage();
        else mConsole = Run(ConsoleMessage(msg, showDelay, hideDelay, devil, killedPlayer, roomName));
    }

    IEnumerator ConsoleMessage(string msg, float showDelay, float hideDelay, Player? devil, Player? killedPlayer, string roomName)
    {
        yield return Wait.Seconds(showDelay);
        ShowConsoleMessage(msg, devil, killedPlayer, roomName);
        yield return Wait.Seconds(hideDelay);
        BeQuiet();
    }

    void BeQuiet()
    {
        if (mStanding.Length > 0) ShowConsoleMessage(mStanding, null, null, "");
        else HideConsoleMessage();
    }

    void ShowConsoleMessage(string msg, Player? devil, Player? killed, string roomName)
    {
        // the last one may still be on its way out
        Tween.StopAll(imgObjectiveBg);
        // whoever taps on and on is told the same each time, and must get to read it
        bool isThere = imgObjectiveBg.Active && killed is null && txtObjective.Text == msg;
        imgObjectiveBg.Active = true;
        if (!isThere) imgObjectiveBg.Rect!.Position = ConsolePlace with { Y = ConsoleAwayY };
        mHideSeekKillInfo.Active = killed != null;
        txtObjective.Text = killed is null ? msg : "";
        if (killed != null && devil != null) ShowKillInfoInHideAndSeekToAllPlayers(devil, killed, roomName);
        else if (killed != null) ShowPumbleWithMsg(killed, msg);
        imgObjectiveBg.Rect!.SlideTo(ConsolePlace.X, ConsolePlace.Y, kConsoleTime).With(Ease.OutBack);
        QZ_SoundManager.Instance.PlayUnlessHeard("Hint_Slide");
    }

    void ShowPumbleWithMsg(Player pumblePlayer, string msg)
    {
        mDevilIcon.Node.Active = mDevilInfo.Node.Active = false;
        mPlayerIcon.Color = ClassicFigure.ColorOf(pumblePlayer);
        Write(mKilledPlayerInfo, msg, kWidestWho + kWidestWhom);
    }

    void ShowKillInfoInHideAndSeekToAllPlayers(Player devil, Player killed, string roomName)
    {
        mDevilIcon.Node.Active = mDevilInfo.Node.Active = true;
        mPlayerIcon.Color = ClassicFigure.ColorOf(killed);
        mDevilIcon.Color = ClassicFigure.ColorOf(devil);
        Write(mDevilInfo, ScriptLocalization.Format("DEVIL_KILLED_MSG", NameOf(devil)), kWidestWho);
        Write(mKilledPlayerInfo,
            roomName.Length == 0 ? NameOf(killed) : ScriptLocalization.Format("DEVIL_KILLED_PLYR_MSG", NameOf(killed), roomName), kWidestWhom);

        static string NameOf(Player player) => ClassicLooks.NameOf(player, 14);
    }

    /// <summary>No wider than its words, so that each head stands beside its name.</summary>
    static void Write(Label label, string words, float widest)
    {
        label.Text = words;
        label.Rect.Size = label.Rect.Size with { X = Math.Min(label.WantedWidth, widest) };
    }

    void HideConsoleMessage() => imgObjectiveBg.Rect!.SlideTo(null, ConsoleAwayY, kConsoleTime).OnEnd(() => imgObjectiveBg.Active = false);
}
