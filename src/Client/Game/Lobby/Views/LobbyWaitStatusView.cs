using Protocol.Rooms;
using QZ.Game;
using Acs = Protocol.Rooms.Acs;

namespace Client;

/// <summary>Shows what the lobby is waiting for, and the countdown to the match.</summary>
public sealed class LobbyWaitStatusView : BaseLobbyView
{
    [Field] LobbyDial mDial = null!;

    /// <summary>Tells players what they are waiting for, in the place where the host has the start button.</summary>
    [Field] Node? mNotice;
    [Field] Label? mNoticeText;

    public override void Init(IGameSessionManager manager, LobbyRole role, LobbyViewState lobbyViewState, ILobbyController controller, bool isRefresh)
    {
        bool isWaiting = lobbyViewState is LobbyViewState.None or LobbyViewState.WaitingForPlayer;
        ShowNotice(role, isWaiting);
        if (isWaiting)
        {
            mDial.Hide();
            return;
        }
        double left = TimeLeft();
        // This method is also called during the countdown, which then goes on with the time that is left. Less than a second isn't counted down.
        if (left >= 1) mDial.StartTimer((float)left);
        else mDial.Hide();
    }

    public override void Reset() => mDial.Hide();

    void ShowNotice(LobbyRole role, bool isWaiting)
    {
        if (mNotice == null || mNoticeText == null) return;
        mNotice.Active = role == LobbyRole.JoinedPlayer;
        mNoticeText.Term = NoticeTerm(isWaiting);
    }

    static string NoticeTerm(bool isWaiting)
    {
        var game = GameManager.GetInstance();
        if (game.GameData.State.MyPlayer().HasNoTicket()) return "NO_TICKET";
        if (!isWaiting) return "READY_TO_GO";
        bool mustHostStart = !game.IsPublic() && !game.GameData.State.IsStarted();
        return mustHostStart ? "WAITING_FOR_HOST_REPLAY" : "WAITING_FOR_PLAYER";
    }

    static double TimeLeft()
    {
        Actor? game = GameManager.GetInstance().GameData.State.Game();
        if (game.FindOne<Status>(Types.STATUS) is not { TimerId: { } id }) return 0;
        return game.GetTimer(id) is { } timer ? timer.TimeLeft / 1000.0 : 0;
    }
}
