using Protocol.Rooms;
using Tarsel.Analytics;

namespace Client;

/// <summary>Watches the connection to the room during a match: saves what a rejoin needs, and offers to rejoin when the connection is lost.</summary>
public sealed class MatchLine : Component
{
    /// <summary>Seconds between two saves of the data for a rejoin.</summary>
    public const int SaveInterval = 10;

    /// <summary>Seconds after a save until a rejoin is certainly too late. The connection may have broken just before the next save.</summary>
    public static int RejoinTime => SeatTimeout + SaveInterval;

    /// <summary>Seconds for which the room keeps the seat of a player whose connection broke.</summary>
    static int SeatTimeout => MatchRules.Of<LobbyRules>().KeepSeat.Match;

    static GameManager Game => GameManager.GetInstance();
    static bool IsOver => Game.GameData.Game is null or { GameStatus: GameStatus.GAME_END or GameStatus.LOBBY or GameStatus.REPLAY_LOBBY };
    static bool IsWatching => Game.GameData.GetMyPlayer() is null or { IsSpectator: true };

    /// <summary>True while the player takes part in a running match of a classic room, also as a ghost.</summary>
    public static bool IsPlaying => !IsOver && !IsWatching;

    protected override void OnEnabled()
    {
        Game.RaiseEvent += OnGameEvent;
        // Saves at once, since the connection may break before the first scheduled save.
        UpdateRejoinData();
        Schedule(UpdateRejoinData, after: 1, every: SaveInterval);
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

    void UpdateRejoinData()
    {
        // While disconnected, the saved data must stay as it is.
        if (!Game.SFS.IsConnectedToGameRoom()) return;
        if (IsPlaying) SaveRejoinData();
        else Game.ForgetMatch();
    }

    public static void SaveRejoinData()
    {
        if (!Game.SFS.IsConnectedToGameRoom()) return;
        Game.SaveSFSRoomCode();
        Game.SaveRoomWaits(RejoinTime);
    }

    void OnGameEvent(string name, CoreEvent? gameEvent)
    {
        if (gameEvent is LatencyMearsuredEvent measured) QZGameAnalyticsDataHandler.Instance.PingRateChangeList.Add(measured.Latency);
        else if (gameEvent is DisconnectedEvent lost) OnLost(lost.Reason);
    }

    /// <summary>Called when the player is disconnected from the room. Offers a rejoin or tells the reason. Players at the results can stay.</summary>
    static void OnLost(DisconnectionReason reason)
    {
        // The room keeps a seat only for players whose connection broke.
        if (!IsConnectionLost(reason)) Game.ForgetMatch();
        if (!IsOver) OfferRejoinOrExplain(reason);
    }

    /// <summary>Offers a rejoin if the connection broke, else tells why the player is no longer in the match.</summary>
    public static void OfferRejoinOrExplain(DisconnectionReason reason)
    {
        if (IsConnectionLost(reason)) OfferRejoin();
        else DisconnectionNotice.Show(reason);
    }

    static bool IsConnectionLost(DisconnectionReason reason) =>
        reason is DisconnectionReason.CONNECTION_FAILED or DisconnectionReason.APP_BACKGROUNDED or DisconnectionReason.CONNECTION_TIMED_OUT;

    /// <summary>Opens the popup that tries to rejoin the room. If a rejoin is no longer possible, leaves the match.</summary>
    /// <param name="seconds">Seconds for which the room keeps the seat; by default the time from the lobby rules.</param>
    public static void OfferRejoin(int? seconds = null)
    {
        if (Game.CheckIfRejoinAvailable()) QZPopUpManager.Instance?.ShowDefaultAlertWithReconnectingScreen(RejoinInfoFor(seconds ?? SeatTimeout));
        else SayLost(QZ_UI_Screen_Strings.DISCONNECTED_FROM_GAME);
    }

    public static RejoinInfo RejoinInfoFor(int seconds) => new(QZ_UI_Screen_Strings.ATTEMPTING_TO_REJOIN, seconds, GiveUp, OnTooLate);

    /// <summary>
    /// Called when the player cancels the rejoin. Leads to the home screen, where the player then isn't asked whether to return to their friends.
    /// </summary>
    static void GiveUp()
    {
        LastParty.DeclineReturn();
        GoHome(LeaveGameReason.CLIENT_REQUESTED_LEAVE);
    }

    static void OnTooLate()
    {
        Game.ForgetMatch();
        SayLost(ScriptLocalization.Get("LINE_GONE_TOO_LONG"));
    }

    /// <summary>
    /// Leaves a match that can't be rejoined. A player who was with friends goes home, where the game asks whether to return to them. Other players see the
    /// reason first.
    /// </summary>
    static void SayLost(string why)
    {
        if (LastParty.ShouldAskToReturn) GoHome(LeaveGameReason.DISCONNECTION);
        else QZPopUpManager.Instance?.ShowDefaultAlertWithBackToGameOptionScreen(why);
    }

    public static void GoHome(LeaveGameReason reason)
    {
        Game.ForgetMatch();
        QZUIManager.Instance.GoHome(new ScreenNavigationArgs(showLoadingAnim: false, ScreenId.GameOptionScreenId)
        {
            shouldLeaveGameLobby = true,
            leaveGameReason = reason,
        });
    }
}
