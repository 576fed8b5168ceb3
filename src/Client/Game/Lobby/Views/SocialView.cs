/*
 * Runs the social buttons of the lobby and feeds the chat. Init stores the manager and controller,
 * prepares the chat once, gives the buttons their handlers and then lets SetView decide which are
 * visible. Later changes of the game status go straight to SetView, without a full Init. Chat
 * messages and full refreshes of the state are passed on to chatBtn. The listeners are released in
 * OnDestroyed, not in Reset.
 */
using Protocol.Rooms;
using QZ.Game;
using Quorrels.UI.Screens;

namespace Client;

/// <summary>The lobby's buttons for invitations, emotes, chat and heroes.</summary>
public sealed class SocialView : BaseLobbyView
{
    [Field] CustomButtonView inviteFriendBtn = null!;
    [Field] CustomButtonView emoteBtn = null!;
    [Field] ChatBtnScript chatBtn = null!;
    [Field] Node newMsgNotifBadge = null!;
    [Field] CustomButtonView heroBtn = null!;
    [Field] bool shouldShowInviteBtn = true;

    IGameSessionManager? sessionManager;
    ILobbyController? lobbyController;
    /// <summary>
    /// Stays true after Reset, so the chat is set up once in the life of the view.
    /// </summary>
    bool isInit;

    static GameManager Game => GameManager.GetInstance();

    public override void Init(IGameSessionManager manager, LobbyRole role, LobbyViewState lobbyViewState, ILobbyController controller, bool isRefresh)
    {
        sessionManager = manager;
        lobbyController = controller;
        if (!isInit) InitChat(isRefresh);
        inviteFriendBtn.Init(ScriptLocalization.Get("INVITE"), OnInviteFriendBtnTap);
        emoteBtn.Init(QZ_UI_Screen_Strings.EMOTE, OnEmoteBtnTap);
        heroBtn.Init(ScriptLocalization.Get("HEROES"), OnHeroBtnTap);
        SetView(role, lobbyViewState);
        // Comes after sessionManager is set, because AddListeners uses it without a null check.
        CheckAndAddListeners();
    }

    public override void Reset()
    {
        QZPopUpManager.Instance?.HideFriendInvitePopup();
        // Without role and state, the buttons are shown as for a player whose match hasn't begun.
        SetView(LobbyRole.None, LobbyViewState.None);
    }

    public void SetView(LobbyRole role, LobbyViewState state)
    {
        bool hasBegun = state is LobbyViewState.Started or LobbyViewState.RoleReveal;
        bool isWaitingToPlay = !hasBegun && role != LobbyRole.Spectator;
        // Unknown settings don't count as private, so the hero button stays hidden until the
        // manager has settings with isPublic false.
        bool isPrivate = sessionManager?.PlayerSetGameSettingValues is { isPublic: false };
        ShowChatBtn(isWaitingToPlay);
        ShowInviteFriendBtn(isWaitingToPlay);
        ShowHeroBtn(isWaitingToPlay && isPrivate);
        ShowEmoteBtn(isWaitingToPlay);
    }

    /// <summary>
    /// The field can switch invitations off for a layout, whatever the role and state say.
    /// </summary>
    public void ShowInviteFriendBtn(bool value) => inviteFriendBtn.Node.Active = value && shouldShowInviteBtn;
    public void ShowHeroBtn(bool value) => heroBtn.Node.Active = value;

    public void ShowEmoteBtn(bool value)
    {
        emoteBtn.Node.Active = value;
        // The wheel is a separate pop-up and would stay open after its button has gone, for
        // instance when the match begins.
        if (!value) QZPopUpManager.Instance?.HideEmoteWheel();
    }

    public void ShowChatBtn(bool value)
    {
        chatBtn.Show(value);
        // Only hides the badge. Showing the button again doesn't bring it back.
        if (!value) newMsgNotifBadge.Active = false;
    }

    protected override void AddListeners()
    {
        sessionManager!.OnGameStatusUpdated += OnGameStatusUpdated;
        sessionManager.OnFullStateRefresh += OnFullStateRefresh;
        sessionManager.OnChatMsgReceived += OnChatMsgReceived;
    }

    protected override void RemoveListeners()
    {
        // The view can be destroyed before any Init, and then there is nothing to unsubscribe
        // from.
        if (sessionManager == null) return;
        sessionManager.OnGameStatusUpdated -= OnGameStatusUpdated;
        sessionManager.OnFullStateRefresh -= OnFullStateRefresh;
        sessionManager.OnChatMsgReceived -= OnChatMsgReceived;
    }

    protected override void OnDestroyed() => CheckAndRemoveListeners();

    /// <summary>Opens the chat hidden, so that it collects messages from the start.</summary>
    void InitChat(bool isRefresh)
    {
        isInit = true;
        chatBtn.Tapped += OnChatBtnTap;
        // If the first Init is already a refresh, the chat isn't cleared, so messages it holds are
        // kept.
        chatBtn.SetUpChatScreen(show: false, clear: !isRefresh);
    }

    static void OnChatBtnTap() => LobbyReport.LogTap("chat");

    void OnGameStatusUpdated()
    {
        // The event carries no values, so role and state are asked for anew. The controller's
        // rules then apply here just as in Init.
        if (lobbyController != null) SetView(lobbyController.GetLobbyRole(Game.GameData), lobbyController.GetLobbyViewState(Game.GameData));
    }

    void OnFullStateRefresh() => chatBtn.Redraw();

    void OnChatMsgReceived(NewChatEvent gameEvent)
    {
        // Events without a chat message are ignored.
        if (gameEvent.PlayerChat is { } chat) chatBtn.OnNewChat(chat);
    }

    void OnInviteFriendBtnTap()
    {
        Click();
        QZPopUpManager.Instance?.HideEmoteWheel();
        var link = Game.GetMatchRequestDeeplinkData();
        link.SenderId = VLSDKManager.PlayerId;
        // The manager is set by then, since the button gets this handler only in Init.
        QZPopUpManager.Instance?.ShowFriendInvitePopup(link, canInviteFriends: true, SlideDirection.LeftToRight, sessionManager!.ProcessFriendRequestDict);
    }

    void OnEmoteBtnTap()
    {
        Click();
        QZPopUpManager.Instance?.ShowEmoteWheel();
    }

    void OnHeroBtnTap()
    {
        Click();
        // Closes the active pop-up before the hero screen opens, so that it doesn't remain behind
        // it.
        QZPopUpManager.Instance?.HideCurrentActivePopUp();
        StarScreenScript.Open();
    }

    void Click() => lobbyController?.LobbyAudioController?.PlayButtonClick();
}
