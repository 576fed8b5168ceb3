using System.Globalization;
using Client;
using Protocol;
using Protocol.Rooms;
using VelMora.Core;

namespace Tarsel.Chat;

/// <summary>Maintains the connection to the text chat, which also carries online status, friend requests and invitations.</summary>
public sealed class ChatManager : Component, IChatListener
{
    public const string GLOBAL_CHANNEL_NAME = ChatCommands.GLOBAL;

    const string FRIEND_CHAT_TIMESTAMP_KEY = "fchat", kReadMarksKey = "fchat_read";
    const float kServiceInterval = 0.25f, kReconnectDelay = 5;

    /// <summary>
    /// If the connection closes within this many seconds after <see cref="Disconnect"/>, the player's friend list stays as it is. Otherwise it shows all
    /// friends as offline.
    /// </summary>
    const long STATUS_RESET_DUR = 60;

    /// <summary>Numbers that <see cref="ReadNumbers"/> has read, by key, with the stored text that contained them.</summary>
    static readonly PlayerOwned<Dictionary<string, (string Text, Dictionary<string, long> Numbers)>> sNumbers = new(() => []);
    static readonly PlayerOwned<ChatManager?> sInstance = new(() => null);

    readonly IChatChannelHandler chatChannelHandler = new BaseChatChannelHandler();

    /// <summary>Channels to join with the next request. They are collected, so that a long friend list causes only one request.</summary>
    readonly HashSet<string> mToJoin = [];

    IChatEventHandler chatEventHandler = null!;
    ControlMessages mControl = null!;
    IChatClient chatClient = null!;
    string chatUserId = "";

    /// <summary>The player's country, which is also the id of its public channel; empty if there is none.</summary>
    string chatCountryCode = "";
    bool canConnect;
    double mNextConnect;

    /// <summary>Time of the last <see cref="Disconnect"/>, in UTC seconds.</summary>
    long backgroundTimeStamp;

    public static ChatManager? Instance => sInstance.Value.IsAlive() ? sInstance.Value : null;

    public OnlineStatus Status { get; private set; } = OnlineStatus.Online;

    /// <summary>Data in JSON that friends need to join the player's room; empty if there is none.</summary>
    public string StatusText { get; private set; } = "";
    public bool IsConnected => chatClient.IsConnected;

    /// <summary>True after a connection has closed or failed, until the player is signed in again.</summary>
    public bool IsDisconnected { get; private set; }

    public static void Init(IChatEventHandler chatEventHandler, string countryCode = "")
    {
        if (Instance != null) return;
        var chat = new Node(nameof(ChatManager)) { Lasts = true }.Add<ChatManager>();
        sInstance.Value = chat;
        chat.chatEventHandler = chatEventHandler;
        chat.chatCountryCode = countryCode;
        chat.mControl = new ControlMessages(chat, chatEventHandler);
        chat.mControl.Listen(isOn: true);
    }

    // Connection.

    /// <summary>Connects, and reconnects whenever the connection is lost, until <see cref="Disconnect"/> is called.</summary>
    public void Connect()
    {
        canConnect = true;
        mNextConnect = 0;
        Service();
    }

    /// <summary>Closes the connection. It stays closed until <see cref="Connect"/> is called, and friends see the player as offline.</summary>
    public void Disconnect()
    {
        canConnect = false;
        backgroundTimeStamp = Util.CurrentUTCTimestamp;
        chatClient.Disconnect();
    }

    /// <param name="saveState">True to keep the status, so that it is sent again after a reconnect.</param>
    public void SetOnlineStatus(OnlineStatus status, string statusText, bool saveState)
    {
        if (saveState)
        {
            Status = status;
            StatusText = statusText;
        }
        chatClient.SetOnlineStatus(status, statusText);
    }

    protected override void OnCreated()
    {
        chatClient = new HostedChatClient(this);
        Schedule(Service, kServiceInterval, kServiceInterval);
    }

    protected override void OnDestroyed()
    {
        mControl.Listen(isOn: false);
        Disconnect();
    }

    void Service()
    {
        bool isOpen = chatClient.IsConnected || chatClient.IsConnecting;
        // NetworkTrouble simulates the loss of the network.
        if (NetworkTrouble.IsOffline) chatClient.Disconnect();
        else if (isOpen)
        {
            chatClient.Service();
            if (chatClient.IsConnected)
            {
                JoinChannels(mToJoin);
                mToJoin.Clear();
            }
        }
        else if (canConnect && Clock.AppNow >= mNextConnect && Device.Network != Network.None) Open();
    }

    void Open()
    {
        mNextConnect = Clock.AppNow + kReconnectDelay;
        chatUserId = VLSDKManager.PlayerId;
        if (chatUserId.Length > 0) chatClient.Connect(chatUserId, Status, StatusText);
    }

    void IChatListener.OnConnected()
    {
        IsDisconnected = false;
        // The status may have changed during the sign-in.
        SetOnlineStatus(Status, StatusText, saveState: false);
        var friendChannels = (VLFriendManager.Instance.GetFriendIds() ?? []).Select(Get1v1ChannelId);
        JoinChannels(chatChannelHandler.GetChannelIdsToSubscribe().Union(CommonChannels()).Union(friendChannels));
        // Channels that were queued meanwhile are common ones or those of friends, so they have just been joined, too.
        mToJoin.Clear();
        chatEventHandler.OnConnected();
    }

    void IChatListener.OnDisconnected()
    {
        IsDisconnected = true;
        // If the game itself has just disconnected, for example because it was minimised, the friend list stays as it is.
        long secondsSinceDisconnect = Util.CurrentUTCTimestamp - backgroundTimeStamp;
        bool hasJustDisconnected = secondsSinceDisconnect < STATUS_RESET_DUR;
        chatEventHandler.OnDisconnected(shouldResetFriendStatus: !hasJustDisconnected);
    }

    // Friends.

    internal void AddFriend(string friendId)
    {
        if (friendId.Length == 0) return;
        AddFriends([friendId]);
        Create1v1Channel(friendId);
    }

    /// <summary>Subscribes to the online status of these friends.</summary>
    public void AddFriends(List<string> friendIds) => chatClient.AddFriends(friendIds);

    internal void RemoveFriend(string friendId, bool didUserInitiate)
    {
        chatClient.RemoveFriends([friendId]);
        if (didUserInitiate) SendFriendRemovedMessage(friendId);
        string channel = Get1v1ChannelId(friendId);
        LeaveChannel(channel);
        UpdateChatTimestampForFriendChannel(channel, timestamp: 0, remove: true);
    }

    void IChatListener.OnStatusChanged(string userId, OnlineStatus onlineState, string statusMessage, long lastSeen)
    {
        var channel = GetFriendChannel(userId);
        channel?.SetOnlineStatus(userId, onlineState, statusMessage);
        if (lastSeen > 0 && channel?.GetMember(userId) is IChatUserDetails friend) friend.LastSignInTime = lastSeen;
        chatEventHandler.OnOnlineStateUpdated(userId, onlineState, statusMessage, lastSeen);
    }

    void IChatListener.OnTiesChanged() => chatEventHandler.OnTiesChanged();

    // Channels.

    public string Get1v1ChannelId(string friendId) => chatClient.Get1v1ChannelId(friendId);
    public IChatChannel? GetFriendChannel(string friendId) => chatChannelHandler.GetChannel(Get1v1ChannelId(friendId), isFriendChat: true);
    public IChatChannel? GetGroupChannel(string channelId) => chatChannelHandler.GetChannel(channelId, isFriendChat: false);
    public IChatChannel? GetChannelForId(string channelId) => chatChannelHandler.GetChannel(channelId);
    public void Create1v1Channel(string friendId) => JoinGroupChannel(Get1v1ChannelId(friendId));
    public void JoinGroupChannel(string channelId) => mToJoin.Add(channelId);

    public string GetCountryCode() => chatCountryCode;

    public void SetCountry(string countryCode)
    {
        if (countryCode == chatCountryCode) return;
        if (chatCountryCode.Length > 0) LeaveChannel(chatCountryCode);
        chatCountryCode = countryCode;
        if (countryCode.Length > 0) JoinGroupChannel(countryCode);
    }

    /// <summary>Asks to join all these channels with one request. Sends nothing if there are none.</summary>
    void JoinChannels(IEnumerable<string> channels) => chatClient.JoinChannels(channels.Select(id => (id, LastReceivedMessage(id))));

    /// <summary>Number of the last message that has arrived from a channel; 0 if there is none.</summary>
    long LastReceivedMessage(string channelId)
    {
        // The channel's LastMsgId can't be used: messages up to that number may have been lost with the last connection.
        var messages = chatChannelHandler.GetChannel(channelId)?.Messages;
        return messages is [.., var last] ? last.MessageId : 0;
    }

    void LeaveChannel(string channelId)
    {
        mToJoin.Remove(channelId);
        chatClient.LeaveChannel(channelId);
        chatChannelHandler.RemoveChannel(channelId);
    }

    IEnumerable<string> CommonChannels() => chatCountryCode.Length > 0 ? [GLOBAL_CHANNEL_NAME, chatCountryCode] : [GLOBAL_CHANNEL_NAME];

    void IChatListener.OnJoinChannel(string channelId, long lastMsgId, string[] memberIds)
    {
        var channel = chatChannelHandler.GetChannel(channelId);
        bool isNew = channel == null;
        channel ??= new HostedChatChannel(channelId);
        // Messages that a friend has sent in the player's absence count as unread, thanks to the stored read mark.
        long? readMark = channel.IsFriendChat ? ReadNumbers(kReadMarksKey).GetValueOrDefault(channelId) : null;
        channel.Joined(lastMsgId, memberIds, readMark);
        chatChannelHandler.AddChannel(channel);
        if (isNew) chatEventHandler.OnJoinedChannels([channel]);
    }

    void IChatListener.OnMessageRefused(string channelId, string text, bool isTooFast) =>
        GameActionManager.ChatActions.OnChatMessageRefused?.Invoke(channelId, text, isTooFast);

    void IChatListener.OnUserJoinedChannel(string channelId, string userId) => chatChannelHandler.GetChannel(channelId)?.AddMember(userId);
    void IChatListener.OnUserLeftChannel(string channelId, string userId) => chatChannelHandler.GetChannel(channelId)?.RemoveMember(userId);

    void IChatListener.OnGroupMessagesReceived(string channelId, List<IChatMessage> messages)
    {
        if (chatChannelHandler.GetChannel(channelId) is not { } channel) return;
        var added = channel.AddMessages(messages);
        if (added.Count == 0) return;
        if (channel.IsFriendChat) UpdateChatTimestampForFriendChannel(channelId, added[^1].TimeStamp, remove: false);
        chatEventHandler.OnMessagesReceived(channelId, added);
    }

    // Unread messages, and the times of the last messages.

    public int GetAllUnreadCount() => chatChannelHandler.GetAllUnreadCount();
    public int GetUnreadCountForAllFriendChannels() => chatChannelHandler.GetUnReadCountForAllFriendChannels();
    public int GetUnreadCount(string channelId) => chatChannelHandler.GetChannel(channelId)?.UnreadMessageCount ?? 0;

    public void MarkAsRead(IChatChannel? channel)
    {
        if (channel == null) return;
        bool hasChanged = channel.MarkAsRead();
        if (hasChanged && channel.IsFriendChat) WriteNumber(kReadMarksKey, channel.ChannelId, channel.LastMsgId);
    }

    /// <summary>Time of the last message in each friend's channel, in UTC seconds, by channel id.</summary>
    public static Dictionary<string, long> GetCachedFriendChatTimeStamps() => ReadNumbers(FRIEND_CHAT_TIMESTAMP_KEY);

    /// <summary>Time of the last message in a friend's channel, in UTC seconds; -1 if there is none.</summary>
    public static long GetLastFriendChatTimeStamp(string friendChannelId) => GetCachedFriendChatTimeStamps().GetValueOrDefault(friendChannelId, -1);

    public static void UpdateChatTimestampForFriendChannel(string friendChannelId, long timestamp, bool remove)
    {
        if (friendChannelId.Length > 0) WriteNumber(FRIEND_CHAT_TIMESTAMP_KEY, friendChannelId, remove ? null : timestamp);
    }

    /// <summary>Reads the numbers stored under a key, by channel: times of the last messages, or read marks.</summary>
    static Dictionary<string, long> ReadNumbers(string key)
    {
        // Cached, since sorting a friend list reads the times for every friend.
        string text = LocalStorage.Instance.GetString(key) ?? "";
        if (sNumbers.Value.TryGetValue(key, out var known) && known.Text == text) return known.Numbers;
        var numbers = Json.ReadObject(text)?.ToDictionary(read => read.Key, read => Convert.ToInt64(read.Value, CultureInfo.InvariantCulture)) ?? [];
        sNumbers.Value[key] = (text, numbers);
        return numbers;
    }

    /// <summary>Stores the number of a channel, or removes it if <paramref name="value"/> is null.</summary>
    static void WriteNumber(string key, string channelId, long? value)
    {
        var numbers = ReadNumbers(key).ToDictionary(stored => stored.Key, stored => (object?)stored.Value);
        if (value is { } number) numbers[channelId] = number;
        else numbers.Remove(channelId);
        LocalStorage.Instance.SetString(key, Json.Write(numbers));
    }

    // Sending.

    /// <summary>Sends a message to a channel. It appears in the chat once the service has returned it.</summary>
    public void SendChatMessage(IChatChannel channel, FriendMessageDetails details)
    {
        GameActionManager.ChatActions.OnChatMessageSent?.Invoke(channel);
        chatClient.SendChannelMessage(channel.ChannelId, GetMessageDictionary(details.senderMessage));
        CheckAndSendFriendGroupChatCreateMessage(channel);
    }

    public static Dictionary<string, object?> GetMessageDictionary(string message) => new()
    {
        [ChatConstants.TimeStampKey] = Util.CurrentUTCTimestamp,
        [ChatConstants.TypeKey] = (int)ChatMessageType.Text,
        [ChatConstants.MessageKey] = message,
    };

    /// <summary>Asks the friend's client to join the channel if the player is alone in it. The client of a new friend may not know the channel yet.</summary>
    void CheckAndSendFriendGroupChatCreateMessage(IChatChannel channel)
    {
        bool isAlone = channel.IsFriendChat && channel.MemberIds.Count == 1;
        string? friend = channel.InvitedFriendIds.FirstOrDefault(id => id != chatUserId);
        if (isAlone && friend != null) SendFriendGroupChatCreateRequest(friend);
    }

    void SendFriendGroupChatCreateRequest(string friendId) =>
        SendPrivateMessage(friendId, ChatMessageType.FriendChatGroupCreateType, new() { [ChatConstants.SenderIdKey] = chatUserId });

    void SendFriendRemovedMessage(string friendId) =>
        SendPrivateMessage(friendId, ChatMessageType.RemoveFriendType, new() { [ChatConstants.SenderIdKey] = chatUserId });

    /// <summary>Asks a friend's client for the friend's status. That client answers automatically, with <see cref="SendOnlineState"/>.</summary>
    public void SendOnlineStateRequest(string friendId) => SendPrivateMessage(friendId, ChatMessageType.OnlineStateRequestType, []);

    void SendOnlineState(string friendId, OnlineStatus status, string statusMsg) => SendPrivateMessage(friendId, ChatMessageType.OnlineStateType,
        new() { [ChatConstants.OnlineStatusKey] = (int)status, [ChatConstants.MessageKey] = statusMsg });

    /// <summary>Invites a friend to play. The details include the action for a tap on the invitation.</summary>
    public void SendInviteRequest(string friendId, FriendMessageDetails details) => SendPrivateMessage(friendId, ChatMessageType.InviteType, new()
    {
        [ChatConstants.SenderNameKey] = details.senderName,
        [ChatConstants.MessageKey] = details.senderMessage,
        [ChatConstants.SenderIdKey] = chatUserId,
        [ChatConstants.SenderAvatarKey] = details.senderAvatar,
        [ChatConstants.DeeplinkActionKey] = details.deeplinkAction,
    });

    /// <summary>Tells a friend that the player has accepted their invitation to the game.</summary>
    public void SendFriendReferralAcceptMessage(string friendId, string myName) => SendPrivateMessage(friendId, ChatMessageType.ReferralAcceptType, new()
    {
        [ChatConstants.SenderNameKey] = myName,
        [ChatConstants.SenderIdKey] = chatUserId,
    });

    internal void SendRequest(string receiverId, ChatMessageType type, VLRequest request, long expiry, bool? didAccept = null)
    {
        var data = VLRequestData.ToDictionary(request.data, expiry, includeDataJson: true);
        if (didAccept is { } accepted) data[ChatConstants.ResponseKey] = accepted;
        SendPrivateMessage(receiverId, type, data);
    }

    void SendPrivateMessage(string friendId, ChatMessageType type, Dictionary<string, object?> message)
    {
        message[ChatConstants.TypeKey] = (int)type;
        chatClient.SendPrivateMessage(friendId, message);
    }

    void IChatListener.OnPrivateMessageReceived(string senderId, HostedChatMessage message)
    {
        if (senderId == chatUserId) return;
        if (message.Type == ChatMessageType.FriendChatGroupCreateType) Create1v1Channel(senderId);
        else if (message.Type == ChatMessageType.OnlineStateRequestType) SendOnlineState(senderId, Status, StatusText);
        else mControl.Receive(senderId, message);
    }
}
