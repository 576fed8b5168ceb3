using QZ.Game;

namespace Client;

/// <summary>A part of the lobby's screen: gets the whole state at every change and draws itself anew.</summary>
public abstract class BaseLobbyView : BaseGameSessionEventListener
{
    public abstract void Init(IGameSessionManager sessionManager, LobbyRole role,
        LobbyViewState lobbyViewState, ILobbyController lobbyController, bool isRefresh);
    public abstract void Reset();
}
