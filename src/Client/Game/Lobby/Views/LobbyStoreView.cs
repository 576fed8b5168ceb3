/*
 * Ties a lobby button to a pop-up. A derived class supplies the button, its caption, the Target
 * and the way to open it; the code here decides when the button is visible and handles the tap.
 * Init must run before a tap can work, since it gives the button its handler.
 */
using QZ.Game;

namespace Client;

/// <summary>Base class for buttons that open a shop from the lobby. Spectators don't see them. When the match begins, button and shop disappear.</summary>
public abstract class LobbyStoreView : BaseLobbyView
{
    [Field] bool showBtn = true;

    ILobbyController? lobbyController;

    protected abstract CustomButtonView Button { get; }
    protected abstract string Caption { get; }
    protected abstract PopUp.Id Target { get; }

    protected abstract void OpenTarget();

    public override void Init(IGameSessionManager manager, LobbyRole role, LobbyViewState lobbyViewState, ILobbyController controller, bool isRefresh)
    {
        lobbyController = controller;
        Button.Init(ScriptLocalization.Get(Caption), Open);
        bool hasBegun = lobbyViewState is LobbyViewState.Started or LobbyViewState.RoleReveal;
        Button.Node.Active = showBtn && !hasBegun && role != LobbyRole.Spectator;
        if (hasBegun && UIManager.Instance.IsOpen(Target)) UIManager.Instance.CloseScreen(Target, playAnimation: false);
    }

    /// <summary>
    /// Ignores role and state, so even a spectator's button is active until the next Init decides
    /// again.
    /// </summary>
    public override void Reset() => Button.Node.Active = showBtn;

    void Open()
    {
        QZPopUpManager.Instance?.HideEmoteWheel();
        lobbyController?.LobbyAudioController?.PlayButtonClick();
        OpenTarget();
    }
}
