using Protocol.Rooms;
using Tarsel.Analytics;

namespace Client;

/// <summary>The line to the room: keeps the way back open during a match, and offers it when the line is lost.</summary>
public sealed class MatchLine : Component
{
    /// <summary>So often it is noted down how long the room keeps a place free.</summary>
    public const int NotedEvery = 10;

    /// <summary>Seconds from one note on.</summary>
    public static int RoomWaits => Patience + NotedEvery;

    static int Patience => MatchRules.Of<LobbyRules>().KeepSeat.Match;

    static GameManager Game => GameManager.GetInstance();
    static bool IsOver => Game.GameData.Game is null or { GameStatus: GameStatus.GAME_END or GameStatus.LOBBY or GameStatus.REPLAY_LOBBY };
    static bool IsWatching => Game.GameData.GetMyPlayer() is null or { IsSpectator: true };

    /// <summary>He is in a match, be it as a ghost, and would want to come back to it.</summary>
    public static bool GoesOn => !IsOver && !IsWatching;

    protected override void OnEnabled()
    {
        Game.RaiseEvent += OnGameEvent;
        KeepWayBack();
        Schedule(KeepWayBack, 1, NotedEvery);
    }

    protected override void OnDisabled() => Game.RaiseEvent -= OnGameEvent;

    protected override void OnPaused(bool paused)
    {
        if (!paused && !Game.SFS.IsConnectedToGameRoom())
        {
            OnLost(DisconnectionReason.APP_BACKGROUNDED);
            return;
        }
        if (!IsWatching) Game.SFS.UpdateActiveStatus(!paused);
        if (!paused) Game.SFS.FetchLatestState();
    }

    void KeepWayBack()
    {
        // while the line is down the way back must stay as it was noted
        if (!Game.SFS.IsConnectedToGameRoom()) return;
        if (GoesOn) NoteWayBack();
        else Game.ForgetMatch();
    }

    public static void NoteWayBack()
    {
        if (!Game.SFS.IsConnectedToGameRoom()) return;
        Game.SaveSFSRoomCode();
        Game.SaveRoomWaits(RoomWaits);
    }

    void OnGameEvent(string name, CoreEvent? told)
    {
        if (told is LatencyMearsuredEvent measured) QZGameAnalyticsDataHandler.Instance.PingRateChangeList.Add(measured.Latency);
        else if (told is DisconnectedEvent lost) OnLost(lost.Reason);
    }

    /// <summary>Who looks at the results is not sent away from them.</summary>
    static void OnLost(DisconnectionReason reason)
    {
        // Whom these rooms let go, they keep no seat for.
        if (!IsBroken(reason)) Game.ForgetMatch();
        if (!IsOver) Answer(reason);
    }

    /// <summary>A broken line has a way back; why else he is no longer in the match he reads.</summary>
    public static void Answer(DisconnectionReason reason)
    {
        if (IsBroken(reason)) OfferWayBack();
        else LobbyLoss.Tell(reason);
    }

    static bool IsBroken(DisconnectionReason reason) =>
        reason is DisconnectionReason.CONNECTION_FAILED or DisconnectionReason.APP_BACKGROUNDED or DisconnectionReason.CONNECTION_TIMED_OUT;

    /// <summary>Tries to get back into the room, or says that it is lost.</summary>
    /// <param name="seconds">So long the room waits for him; as long as any does if nothing is said.</param>
    public static void OfferWayBack(int? seconds = null)
    {
        if (Game.CheckIfRejoinAvailable()) QZPopUpManager.Instance?.ShowDefaultAlertWithReconnectingScreen(Rejoin(seconds ?? Patience));
        else SayLost(QZ_UI_Screen_Strings.DISCONNECTED_FROM_GAME);
    }

    public static RejoinInfo Rejoin(int seconds) => new(QZ_UI_Screen_Strings.ATTEMPTING_TO_REJOIN, seconds, GiveUp, OnTooLate);

    /// <summary>He has said no: home doesn't ask again.</summary>
    static void GiveUp()
    {
        LastParty.Leave();
        GoHome(LeaveGameReason.CLIENT_REQUESTED_LEAVE);
    }

    static void OnTooLate()
    {
        Game.ForgetMatch();
        SayLost(ScriptLocalization.Get("LINE_GONE_TOO_LONG"));
    }

    /// <summary>Whoever was with friends reads it at home, where he is asked whether he wants back to them.</summary>
    static void SayLost(string why)
    {
        if (LastParty.IsTornAway) GoHome(LeaveGameReason.DISCONNECTION);
        else QZPopUpManager.Instance?.ShowDefaultAlertWithBackToGameOptionScreen(why);
    }

    public static void GoHome(LeaveGameReason reason)
    {
        Game.ForgetMatch();
        QZUIManager.Instance.GoHome(new ScreenNavigationArgs(false, ScreenId.GameOptionScreenId) { shouldLeaveGameLobby = true, leaveGameReason = reason });
    }
}
