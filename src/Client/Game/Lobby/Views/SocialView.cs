using Protocol.Rooms;
using QZ.Game;

namespace Client;

/// <summary>Invite, emote, chat and heroes: what one does with the others while waiting.</summary>
public sealed class SocialView : BaseLobbyView
{
    [Field] CustomButtonView inviteFriendBtn = null!;
    [Field] CustomButtonView emoteBtn = null!;
    [Field] CustomButtonView chatBtn = null!;
    [Field] CustomButtonView heroBtn = null!;
    [Field] Node newMsgNotifBadge = null!;
    [Field] bool shouldShowInviteBtn = true;

    IGameSessionManager? sessionManager;
    ILobbyController? lobbyController;
    ChatScreen? chatScreen;

    static GameManager Game => GameManager.GetInstance();

    public override void Init(IGameSessionManager manager, LobbyRole role, LobbyViewState lobbyViewState, ILobbyController controller, bool isRefresh)
    {
        (sessionManager, lobbyController) = (manager, controller);
        if (chatScreen == null) InitChat(false, isRefresh);
        inviteFriendBtn.Init(ScriptLocalization.Get("INVITE"), OnInviteFriendBtnTap);
        emoteBtn.Init(QZ_UI_Screen_Strings.EMOTE, OnEmoteBtnTap);
        chatBtn.Init(ScriptLocalization.Get("CHAT"), OnChatBtnTap);
        heroBtn.Init(ScriptLocalization.Get("HEROES"), OnHeroBtnTap);
        SetView(role, lobbyViewState);
        CheckAndAddListeners();
    }

    public override void Reset() => SetView(LobbyRole.None, LobbyViewState.None);

    public void SetView(LobbyRole role, LobbyViewState state)
    {
        bool isOver = state is LobbyViewState.Started or LobbyViewState.RoleReveal, takesPart = role != LobbyRole.Spectator;
        ShowChatBtn(!isOver && takesPart);
        ShowInviteFriendBtn(!isOver && takesPart);
        ShowHeroBtn(!isOver && takesPart && sessionManager?.PlayerSetGameSettingValues is { isPublic: false });
        ShowEmoteBtn(!isOver && takesPart);
    }

    public void ShowInviteFriendBtn(bool value) => inviteFriendBtn.Node.Active = value && shouldShowInviteBtn;
    public void ShowHeroBtn(bool value) => heroBtn.Node.Active = value;

    public void ShowEmoteBtn(bool value)
    {
        emoteBtn.Node.Active = value;
        if (!value) QZPopUpManager.Instance?.HideEmoteWheel();
    }

    public void ShowChatBtn(bool value)
    {
        chatBtn.Node.Active = value;
        newMsgNotifBadge.Active &= value;
        if (!value && chatScreen.IsAlive() && chatScreen.Node.IsActive) chatScreen.CloseButtonOnTap();
    }

    protected override void AddListeners()
    {
        sessionManager!.OnGameStatusUpdated += OnGameStatusUpdated;
        sessionManager.OnFullStateRefresh += OnFullStateRefresh;
        sessionManager.OnChatMsgReceived += OnChatMsgReceived;
    }

    protected override void RemoveListeners()
    {
        if (sessionManager == null) return;
        sessionManager.OnGameStatusUpdated -= OnGameStatusUpdated;
        sessionManager.OnFullStateRefresh -= OnFullStateRefresh;
        sessionManager.OnChatMsgReceived -= OnChatMsgReceived;
    }

    protected override void OnDestroyed()
    {
        CheckAndRemoveListeners();
        if (!chatScreen.IsAlive()) return;
        chatScreen.AppearingNewMsg -= AppearingNewMessages;
        if (chatScreen.Node.IsActive) chatScreen.CloseButtonOnTap();
    }

    void InitChat(bool show, bool isRefresh) => ChatScreen.Push(show, clear: !show && !isRefresh, chat =>
    {
        if (!this.IsAlive() || chat == chatScreen) return;
        chatScreen = chat;
        chat.AppearingNewMsg += AppearingNewMessages;
    });

    void AppearingNewMessages(bool isNew)
    {
        newMsgNotifBadge.Active = isNew;
        if (isNew && chatScreen.IsAlive()) chatScreen.PlayMessageRecievedOrSentClip(true);
    }

    void OnGameStatusUpdated()
    {
        if (lobbyController != null) SetView(lobbyController.GetLobbyRole(Game.GameData), lobbyController.GetLobbyViewState(Game.GameData));
    }

    void OnFullStateRefresh()
    {
        if (chatScreen.IsAlive()) chatScreen.Redraw();
    }

    void OnChatMsgReceived(NewChatEvent told)
    {
        if (chatScreen.IsAlive() && told.PlayerChat is { } chat) chatScreen.AddChatMsg(chat.PlayerId, chat.Message, false, chat.At, true);
    }

    void OnInviteFriendBtnTap()
    {
        Click();
        QZPopUpManager.Instance?.HideEmoteWheel();
        var link = Game.GetMatchRequestDeeplinkData();
        link.SenderId = VLSDKManager.PlayerId;
        QZPopUpManager.Instance?.ShowFriendInvitePopup(link, true, SlideDirection.LeftToRight, sessionManager!.ProcessFriendRequestDict);
    }

    void OnEmoteBtnTap()
    {
        Click();
        QZPopUpManager.Instance?.ShowEmoteWheel();
    }

    void OnChatBtnTap()
    {
        LobbyReport.LogTap("chat");
        Click();
        QZPopUpManager.Instance?.HideCurrentActivePopUp();
        InitChat(true, false);
    }

    void OnHeroBtnTap()
    {
        Click();
        QZPopUpManager.Instance?.HideCurrentActivePopUp();
        UIManager.Instance.QueuePush(ScreenId.StarScreenId);
    }

    void Click() => lobbyController?.LobbyAudioController?.PlayButtonClick();
}
