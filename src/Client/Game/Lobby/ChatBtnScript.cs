using Protocol.Rooms.Classic;
using QZ_MiniTasks;

namespace Client;

/// <summary>The chat button of a lobby, with a badge for unread messages.</summary>
public sealed class ChatBtnScript : Component
{
    [Field] CustomButtonView m_chat = null!;
    [Field] Node mNewMessageNotif = null!;

    ChatScreen? chatScreen;

    /// <summary>Called on a tap, before the chat opens.</summary>
    public Action? Tapped { get; set; }

    protected override void OnEnabled()
    {
        Texts.Changed += OnLocalize;
        OnLocalize();
    }

    protected override void OnDisabled() => Texts.Changed -= OnLocalize;

    protected override void OnDestroyed()
    {
        CloseInGameChatScreen();
        chatScreen?.AppearingNewMsg -= AppearingNewMessages;
    }

    /// <param name="catchesUp">True to add the earlier messages of the room, for a player who comes back to it.</param>
    public void SetUpChatScreen(bool show, bool clear, bool catchesUp = false) => ChatScreen.Push(show, clear, chat =>
    {
        if (!this.IsAlive() || chat == chatScreen) return;
        chatScreen = chat;
        chat.AppearingNewMsg += AppearingNewMessages;
        if (catchesUp) chat.Redraw(anew: true);
    });

    public void Show(bool value)
    {
        m_chat.Node.Active = value;
        if (!value) CloseInGameChatScreen();
    }

    public void CloseInGameChatScreen()
    {
        if (chatScreen.IsAlive() && chatScreen.Node.IsActive) chatScreen.CloseButtonOnTap();
    }

    public void Redraw()
    {
        if (chatScreen.IsAlive()) chatScreen.Redraw();
    }

    public void OnNewChat(PlayerChat chat)
    {
        // The chat of a room has no channel.
        if (VLSDKManager.IsMe(chat.PlayerId)) GameActionManager.ChatActions.OnChatMessageSent?.Invoke(null);
        if (chatScreen.IsAlive()) chatScreen.AddChatMsg(chat.PlayerId, chat.Message, isVoted: false, chat.At, playSoundAndNotification: true);
    }

    void OnLocalize() => m_chat.Init(ScriptLocalization.Get("CHAT"), AudioClipHandler.ClickDefault, OnChatBtnTapped);

    void OnChatBtnTapped()
    {
        Safely.Call(Tapped);
        QZPopUpManager.Instance?.HideEmoteWheel();
        QZPopUpManager.Instance?.HideCurrentActivePopUp();
        SetUpChatScreen(show: true, clear: false);
    }

    void AppearingNewMessages(bool isNewMessageThere) => mNewMessageNotif.Active = isNewMessageThere;
}
