/*
 * Derives everything it shows from the current room state in SetView, which keeps no result
 * between calls. Init runs it once, and the session manager's join and leave events run it again
 * through Refresh. Init must store the manager before it adds the listeners, since these subscribe
 * to it.
 */
using Protocol.Rooms;
using QZ.Game;

namespace Client;

/// <summary>Tells spectators that they are watching. Offers a free seat to those who can pay the fee, unless the room is locked.</summary>
public sealed class SpectatorView : BaseLobbyView
{
    [Field] Label spectatingTxt = null!;
    [Field] CustomButtonView joinAsPlayerBtn = null!;
    [Field] Node spectatingViewContainer = null!;

    IGameSessionManager? sessionManager;

    public override void Init(IGameSessionManager manager, LobbyRole role, LobbyViewState lobbyViewState, ILobbyController controller, bool isRefresh)
    {
        sessionManager = manager;
        joinAsPlayerBtn.Init(ScriptLocalization.Get("JOIN AS PLAYER"), manager.JoinAsPlayer);
        SetView();
        CheckAndAddListeners();
    }

    /// <summary>
    /// Hides only the button; the text and its container keep their state until the next SetView.
    /// </summary>
    public override void Reset() => joinAsPlayerBtn.Node.Active = false;

    protected override void AddListeners()
    {
        sessionManager!.OnPlayerJoined += Refresh;
        sessionManager.OnPlayerLeft += Refresh;
    }

    protected override void RemoveListeners()
    {
        // The view may be destroyed before Init has supplied a manager.
        if (sessionManager == null) return;
        sessionManager.OnPlayerJoined -= Refresh;
        sessionManager.OnPlayerLeft -= Refresh;
    }

    protected override void OnDestroyed() => CheckAndRemoveListeners();

    void Refresh(string playerId) => SetView();

    void SetView()
    {
        State? room = GameManager.GetInstance().GameData.State;
        bool isWatching = room.MyPlayer().IsSpectator();
        // Missing settings count as no seat. With maxPlayers at 10, a ninth player leaves a seat
        // open and a tenth doesn't.
        bool offersSeat = Util.GetGameStatus()?.CurrentStatus == Statuses.LOBBY
            && room.GeneralSettings() is { LockRoom: false } settings && room.Players().Count < settings.maxPlayers;
        bool canPay = !room.MyPlayer().HasNoTicket();
        // A host who can pay sees only the button to join.
        spectatingViewContainer.Active = isWatching && (!canPay || !GameManager.GetInstance().GameData.IsHost());
        string spectatorText = canPay ? QZ_UI_Screen_Strings.SPECTATING : ScriptLocalization.Get("NO_TICKET");
        spectatingTxt.Text = isWatching ? spectatorText : "";
        joinAsPlayerBtn.Node.Active = isWatching && offersSeat && canPay;
    }
}
