using QZ.Game;

namespace Client;

/// <summary>Base class for a part of the lobby's UI. <see cref="Init"/> is called again whenever players, settings or status of the lobby change.</summary>
public abstract class BaseLobbyView : BaseGameSessionEventListener
{
    public abstract void Init(IGameSessionManager sessionManager, LobbyRole role,
        LobbyViewState lobbyViewState, ILobbyController lobbyController, bool isRefresh);
    public abstract void Reset();
}
