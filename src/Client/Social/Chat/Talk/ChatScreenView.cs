using Client;
using QZ.UI.Friends;
using QZ_MiniTasks;
using Tarsel.Chat;
using Tarsel.Core;

namespace QZ.UI.Chat;

/// <summary>The chat of the menus: with everybody, with the player's country or with a friend. Slides in from the left.</summary>
public sealed class ChatScreenView : PopUp
{
    const float kSlideTime = 0.4f, kPublicBubbleWidth = 720, kFriendBubbleWidth = 400, kWindowLeftBesideFriends = 370,
        kListenerDelay = 0.3f, kListenerTime = 0.35f;
    const float kCordOffset = 59, kFirstTabX = 185, kTabSpacing = 312;

    [Field] TabGroup m_tabGroup = null!;
    [Field] Node m_screenRect = null!;
    [Field] ChatWindowView chatWindowView = null!;
    [Field] FriendChatListView friendChatListView = null!;
    [Field] Node mWindow = null!;
    [Field] Node mLead = null!;

    /// <summary>The cord drawn between the window and the selected tab, for all tabs but the first.</summary>
    [Field] Node mLeadAcross = null!;
    [Field] Button m_backBtn = null!;

    /// <summary>Figure beside the window, which appears once the window has slid in.</summary>
    [Field] Node mListener = null!;
    [Field] List<Label> mCounts = [];
    [Field] float slideOffsetX = 130;

    float mWindowLeft, mListenerX;

    /// <param name="friendId">
    /// Friend whose chat opens at once. If null, <paramref name="tab"/> is ignored: the first tab with unread messages opens, or else the first one.
    /// </param>
    public static void Open(VLDeeplinkData? link, ChatScreenTab tab, string? friendId) =>
        UIManager.Instance.QueuePush(ScreenId.ChatScreenViewId, new() { ["dplnk"] = link, ["tab"] = tab, ["frndId"] = friendId });

    public override void OnSetup()
    {
        m_backBtn.Tapped += () => Hide(anim: true);
        mWindowLeft = mWindow.Rect!.OffsetMin.X;
        mListenerX = mListener.Rect!.Position.X;
    }

    protected override void OnEnabled()
    {
        QZ_GameEventHandler.Instance().OnCountryChangedByPlayer += OnFlagChanged;
        GameActionManager.ChatActions.OnChatMessagesReceived += OnChatMessagesReceived;
        VLRequestManager.Instance.OnNewRequestReceived += OnNewRequestReceived;
        // The open chat shows the messages itself.
        InAppNotificationHandler.Instance.RemoveQueuedNotificationOfType(InAppNotificationUIType.eChat);
        QZPopUpManager.Instance?.HideInAppNotification();
    }

    protected override void OnDisabled()
    {
        QZ_GameEventHandler.Instance().OnCountryChangedByPlayer -= OnFlagChanged;
        GameActionManager.ChatActions.OnChatMessagesReceived -= OnChatMessagesReceived;
        VLRequestManager.Instance.OnNewRequestReceived -= OnNewRequestReceived;
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        data.TryGet("frndId", out string? friend);
        if (friend == "") friend = null;
        m_tabGroup.Init((tab, _) => OnTabChanged((ChatScreenTab)tab));
        Rect panel = m_screenRect.Rect!;
        panel.Position = panel.Position with { X = GetSlideOutPosX() };
        panel.SlideTo(x: 0, y: null, kSlideTime);
        Rect listener = mListener.Rect!;
        listener.Position = listener.Position with { X = mListenerX - listener.Size.X };
        listener.SlideTo(mListenerX, y: null, kListenerTime).After(kSlideTime + kListenerDelay).With(Ease.OutBack);
        ChatScreenTab firstTab = friend == null ? FirstUnread() : data.Get<ChatScreenTab>("tab");
        Run(SelectTabOnShow(firstTab, friend));
    }

    public override void OnPop() => PopFinished();

    /// <summary>The first tab with unread messages, or else the first one.</summary>
    ChatScreenTab FirstUnread()
    {
        for (int tab = 0; tab < mCounts.Count; tab++)
            if (UnreadOn((ChatScreenTab)tab) > 0) return (ChatScreenTab)tab;
        return ChatScreenTab.Global;
    }

    static int UnreadOn(ChatScreenTab tab)
    {
        if (ChatManager.Instance is not { } chat) return 0;
        return tab == ChatScreenTab.Friends
            ? FriendChatUtil.GetUnreadMsgOrGameInvitesCountForAllFriendChannels()
            : chat.GetUnreadCount(FriendChatUtil.GetChannelId(tab));
    }

    float GetSlideOutPosX() => -m_screenRect.Rect!.Size.X - slideOffsetX;

    /// <summary>Selects a tab once the tabs have registered with their group, which they do in their first frame.</summary>
    System.Collections.IEnumerator SelectTabOnShow(ChatScreenTab tab, string? friend)
    {
        while (m_tabGroup.GetTabCount() == 0) yield return null;
        // By now, at least one tab has registered. A frame later, all have.
        yield return null;
        UpdateCountryTabIcon();
        OpenChatWindowForTab(tab, friend);
    }

    void OpenChatWindowForTab(ChatScreenTab tab, string? friendId)
    {
        // Opens the tab anew, even if it is selected already.
        m_tabGroup.ResetTab();
        m_tabGroup.SelectTab((int)tab);
        if (friendId != null) friendChatListView.SelectRowWithFriendId(friendId);
    }

    void Hide(bool anim)
    {
        if (anim) UIManager.Instance.CloseAfter(this, m_screenRect.Rect!.SlideTo(GetSlideOutPosX(), y: null, kSlideTime));
        else UIManager.Instance.CloseScreen(id, playAnimation: false);
    }

    void OnTabChanged(ChatScreenTab tab)
    {
        QZ_SoundManager.Instance.PlayButtonClickClip();
        SetChatView(tab);
    }

    void SetChatView(ChatScreenTab tab)
    {
        bool isOfFriends = tab == ChatScreenTab.Friends;
        Rect window = mWindow.Rect!;
        window.OffsetMin = window.OffsetMin with { X = isOfFriends ? kWindowLeftBesideFriends : mWindowLeft };
        PlaceCord((int)tab);
        friendChatListView.Node.Active = isOfFriends;
        if (isOfFriends) ShowFriendChatView();
        else ShowChatViewForChannel(FriendChatUtil.GetChannelId(tab));
        UpdateTabNotificationBadges();
    }

    void ShowChatViewForChannel(string channelId)
    {
        if (channelId.Length == 0)
        {
            // This is the country's tab, but the player hasn't chosen a country yet.
            chatWindowView.Init(id: "", channel: null, kPublicBubbleWidth, "CHAT_PICK_COUNTRY");
            QZPopUpManager.Instance?.ShowFlagSelectionView();
            return;
        }
        // If the channel has yet to be joined, the window waits for it.
        IChatChannel? channel = ChatManager.Instance?.GetGroupChannel(channelId);
        if (channel == null) ChatManager.Instance?.JoinGroupChannel(channelId);
        chatWindowView.Init(channelId, channel, kPublicBubbleWidth);
    }

    void ShowFriendChatView()
    {
        bool hasFriends = VLFriendManager.Instance.OstraFriendCount > 0;
        string idleTerm = hasFriends ? "CHAT_PICK_FRIEND" : "CHAT_NO_FRIENDS";
        chatWindowView.Init(id: "", channel: null, kFriendBubbleWidth, idleTerm);
        friendChatListView.Init(OnFriendChannelOpened, onSelectedFriendLost: ShowFriendChatView);
    }

    void PlaceCord(int tab)
    {
        mLead.Active = tab == 0;
        mLeadAcross.Active = tab > 0;
        Rect across = mLeadAcross.Rect!;
        float from = mWindow.Rect!.OffsetMin.X + kCordOffset;
        float to = kFirstTabX + tab * kTabSpacing;
        across.Position = across.Position with { X = from };
        across.Size = across.Size with { X = to - from };
    }

    void OnFriendChannelOpened(VLFriend friend)
    {
        // If the channel has yet to be created, the window waits for it.
        IChatChannel? channel = ChatManager.Instance?.GetFriendChannel(friend.playerId);
        if (channel == null) ChatManager.Instance?.Create1v1Channel(friend.playerId);
        chatWindowView.Init(ChatManager.Instance?.Get1v1ChannelId(friend.playerId) ?? "", channel, kFriendBubbleWidth);
        UpdateTabNotificationBadges();
    }

    void UpdateTabNotificationBadges()
    {
        for (int i = 0; i < mCounts.Count; i++)
        {
            int unread = i == m_tabGroup.GetSelectedTabIndex() ? 0 : UnreadOn((ChatScreenTab)i);
            mCounts[i].Text = unread > 99 ? "99+" : $"{unread}";
            m_tabGroup.SetTabNotificationBadge(i, unread);
        }
    }

    void OnChatMessagesReceived(string channelId, List<IChatMessage> messages) => UpdateTabNotificationBadges();
    void OnNewRequestReceived(VLRequest request) => UpdateTabNotificationBadges();

    void OnFlagChanged(string countryCode)
    {
        UpdateCountryTabIcon();
        if (m_tabGroup.GetSelectedTabIndex() == (int)ChatScreenTab.Country) SetChatView(ChatScreenTab.Country);
    }

    void UpdateCountryTabIcon() => CountryFlagDetailManager.GetInstance()
        .GetFlagIconForCurrentSelectedCountry(flag => m_tabGroup.SetTabIcon((int)ChatScreenTab.Country, flag));
}
