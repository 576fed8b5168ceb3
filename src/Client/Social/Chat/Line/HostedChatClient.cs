/*
 * Runs one connection to the chat service at a time and reports what arrives to the listener.
 * Connect opens a RealtimeClient and signs in once it is open; Service has to be called repeatedly
 * to process its events. Receive turns the service's commands into listener calls. A channel
 * message first goes into mPending, is published only once its channel is joined, and leaves the
 * list when the service returns or refuses it, or when it is too old at a later join.
 */
using Client;
using Protocol;
using Protocol.Rooms;
using VelMora.Core;

namespace Tarsel.Chat;

/// <summary>Connection to the chat service. Keeps messages to channels until the service returns them, and sends them again after a reconnect.</summary>
public sealed class HostedChatClient(IChatListener chatListener) : IChatClient
{
    /// <summary>Age in seconds above which a message isn't sent again.</summary>
    const double kMaxResendAge = 120;

    /// <summary>
    /// In the order of writing. Connect and Close leave it alone, so messages written while offline
    /// survive until the next join.
    /// </summary>
    readonly List<PendingMessage> mPending = [];

    /// <summary>Channels joined on this connection. Messages to any other channel have to wait, or they would overtake older ones.</summary>
    readonly HashSet<string> mJoined = [];
    /// <summary>
    /// The current client, or null when there is none. Close also uses it to recognize events from
    /// a client that has since been replaced.
    /// </summary>
    RealtimeClient? chatClient;
    bool mIsSignedIn;
    string chatUserId = "";

    public bool IsConnected => mIsSignedIn && chatClient is { IsConnected: true };
    /// <summary>
    /// True from Connect until the sign-in succeeds or the client is closed.
    /// </summary>
    public bool IsConnecting => chatClient != null && !mIsSignedIn;

    public void Connect(string userId, OnlineStatus onlineStatus, string statusMsg)
    {
        chatClient?.Disconnect();
        // Joins don't outlast a connection. Messages wait again until the service confirms each
        // channel anew.
        mJoined.Clear();
        chatUserId = userId;
        mIsSignedIn = false;
        // The handlers capture this local variable, not the field, so that a late event from an
        // old client can't close its successor.
        var client = new RealtimeClient();
        chatClient = client;
        client.Connection += (isOpen, _) =>
        {
            if (!isOpen)
            {
                Close(client);
                return;
            }
            KeyValues signIn = Presence(onlineStatus, statusMsg)
                .PutUtf(Profile.OSTRA_ENGINE_TOKEN, VLSessionManager.GetInstance().GetSessionToken())
                .PutUtf(RoomSignIn.API_KEY, SFSManager.ApiKey);
            client.Login(userId, password: "", ChatCommands.ZONE, signIn);
        };
        client.LoggedIn += () =>
        {
            // Set before the listener is told, because Send drops everything until IsConnected is
            // true, including what the listener sends from OnConnected.
            mIsSignedIn = true;
            chatListener.OnConnected();
        };
        client.LoginError += _ => Close(client);
        client.ConnectionLost += _ => Close(client);
        // A faulty message must not stop those of other players.
        client.ExtensionResponse += (command, data) => Safely.Call(Receive, command, data);
        client.Connect(new RealtimeSettings(ServerAddress.Current.Host, ServerAddress.Current.RoomPort, ServerTrust.Trusts));
    }

    public void Service() => chatClient?.ProcessEvents();

    /// <summary>
    /// The listener gets OnDisconnected here too, just as after a lost connection. Without a client
    /// nothing happens.
    /// </summary>
    public void Disconnect()
    {
        if (chatClient is { } client) Close(client);
    }

    /// <summary>
    /// Ordinal order gives both friends the same id. For players "12" and "7", "12" sorts first on
    /// either device, so both get "12_7" plus the ending.
    /// </summary>
    public string Get1v1ChannelId(string friendId)
    {
        bool isFirst = string.CompareOrdinal(chatUserId, friendId) < 0;
        return (isFirst ? $"{chatUserId}_{friendId}" : $"{friendId}_{chatUserId}") + ChatCommands.FRIENDS_END;
    }

    /// <summary>
    /// Only asks to join. A channel counts as joined when the JOINED command arrives.
    /// </summary>
    public void JoinChannels(IEnumerable<(string Id, long After)> channels)
    {
        KeyValues[] requests = [.. channels.Select(
            channel => new KeyValues(capacity: 2).PutUtf(ChatCommands.CHANNEL, channel.Id).PutLong(ChatCommands.NUMBER, channel.After))];
        if (requests.Length > 0) Send(ChatCommands.JOIN, new KeyValues(capacity: 1).PutObjects(ChatCommands.CHANNELS, requests));
    }

    public void LeaveChannel(string channelId) => Send(ChatCommands.LEAVE, new KeyValues(capacity: 1).PutTexts(ChatCommands.CHANNELS, [channelId]));

    public void SendChannelMessage(string channelId, Dictionary<string, object?> message)
    {
        // The key travels with the message and comes back with it or with its refusal, which is
        // how the pending entry is found. It is written into the caller's dictionary.
        long key = Random.Shared.NextInt64(1, long.MaxValue);
        message[ChatCommands.MESSAGE_KEY] = key;
        var pending = new PendingMessage(channelId, key, ToWire(message), Clock.AppNow);
        // Stored before publishing, so the message isn't lost if it can't be sent now.
        mPending.Add(pending);
        Publish(pending);
    }

    /// <summary>
    /// Unlike channel messages, private ones aren't kept: without a signed-in connection they are
    /// lost.
    /// </summary>
    public void SendPrivateMessage(string receiverId, Dictionary<string, object?> message) =>
        Send(ChatCommands.PRIVATE, new KeyValues(capacity: 2).PutUtf(ChatCommands.PLAYER_ID, receiverId).PutObject(ChatCommands.MESSAGE, ToWire(message)));

    public void SetOnlineStatus(OnlineStatus onlineState, string statusMessage) => Send(ChatCommands.STATUS, Presence(onlineState, statusMessage));
    public void AddFriends(IEnumerable<string> userIds) =>
        Send(ChatCommands.FOLLOW, new KeyValues(capacity: 1).PutTexts(ChatCommands.PLAYER_IDS, userIds));
    public void RemoveFriends(IEnumerable<string> userIds) =>
        Send(ChatCommands.UNFOLLOW, new KeyValues(capacity: 1).PutTexts(ChatCommands.PLAYER_IDS, userIds));

    /// <summary>
    /// Several events can report the same end, but only the first gets past this check. The field
    /// is cleared before Disconnect, so an event raised by that call returns here at once. The
    /// listener comes last, when the state is already consistent and it may call Connect.
    /// </summary>
    void Close(RealtimeClient client)
    {
        if (client != chatClient) return;
        chatClient = null;
        mIsSignedIn = false;
        client.Disconnect();
        chatListener.OnDisconnected();
    }

    /// <summary>
    /// Drops the command without notice unless signed in.
    /// </summary>
    void Send(string command, KeyValues data)
    {
        if (IsConnected) chatClient!.SendToZone(command, data);
    }

    /// <summary>
    /// If the channel isn't joined, the message just stays in mPending, and the JOINED command
    /// calls this again.
    /// </summary>
    void Publish(PendingMessage pending)
    {
        if (!mJoined.Contains(pending.Channel)) return;
        Send(ChatCommands.PUBLISH, new KeyValues(capacity: 2).PutUtf(ChatCommands.CHANNEL, pending.Channel).PutObject(ChatCommands.MESSAGE, pending.Message));
    }

    void Receive(string command, KeyValues data)
    {
        string id = data.GetText(ChatCommands.PLAYER_ID) ?? "", channel = data.GetText(ChatCommands.CHANNEL) ?? "";
        switch (command)
        {
            case ChatCommands.STATUS:
                var status = (OnlineStatus)data.GetInt(ChatCommands.STATUS_CODE);
                // A status number this client doesn't know is shown as offline.
                if (!Enum.IsDefined(status)) status = OnlineStatus.Offline;
                chatListener.OnStatusChanged(id, status, data.GetText(ChatCommands.STATUS_TEXT) ?? "", data.GetLong(ChatCommands.LAST_SEEN));
                break;
            case ZoneHandleCommands.SIGNIN_SUCCESS:
                // The chat is already connected on the home screen. The menus there need the server's rules, for example to show what a win brings.
                MatchRules.SetServerRules(data);
                break;
            case ChatCommands.TIES: chatListener.OnTiesChanged(); break; // The player's friends or blocked players have changed.
            // Private messages belong to no channel and have no number, hence the empty id and 0.
            // Without a message object the command is ignored.
            case ChatCommands.PRIVATE when data.GetObject(ChatCommands.MESSAGE) is { } message:
                chatListener.OnPrivateMessageReceived(id, new HostedChatMessage(FromWire(message), id, channelId: "", messageId: 0));
                break;
            case ChatCommands.JOINED:
                // The listener is called before the channel counts as joined. A message it sends
                // from there only enters mPending and goes out once, in the loop below, after the
                // older ones.
                chatListener.OnJoinChannel(channel, data.GetLong(ChatCommands.NUMBER), data.GetTexts(ChatCommands.PLAYER_IDS) ?? []);
                mJoined.Add(channel);
                // Clears old messages of all channels, not just this one, without telling the
                // listener. One written at 1000 still goes out at 1120, but not at 1121.
                mPending.RemoveAll(pending => Clock.AppNow - pending.WrittenAt > kMaxResendAge);
                // Entries stay in the list after this, with the same key, until the service
                // returns or refuses them.
                foreach (PendingMessage pending in mPending.Where(pending => pending.Channel == channel)) Publish(pending);
                break;
            case ChatCommands.TOO_FAST: ReceiveRefusal(channel, data.GetLong(ChatCommands.MESSAGE_KEY), isTooFast: true); break;
            case ChatCommands.NOT_KEPT: ReceiveRefusal(channel, data.GetLong(ChatCommands.MESSAGE_KEY), isTooFast: false); break;
            case ChatCommands.LINES: ReceiveMessages(channel, data.GetLongs(ChatCommands.NUMBERS) ?? [], data.GetObjects(ChatCommands.MESSAGES) ?? []); break;
            case ChatCommands.READER_CAME: chatListener.OnUserJoinedChannel(channel, id); break;
            case ChatCommands.READER_LEFT: chatListener.OnUserLeftChannel(channel, id); break;
        }
    }

    void ReceiveRefusal(string channel, long messageKey, bool isTooFast)
    {
        // A refusal for a message no longer pending is ignored, so the listener hears of each at
        // most once.
        if (mPending.Find(pending => pending.Key == messageKey) is not { } refused) return;
        mPending.Remove(refused);
        string text = refused.Message.GetText(ChatConstants.MessageKey) ?? "";
        chatListener.OnMessageRefused(channel, text, isTooFast);
    }

    void ReceiveMessages(string channel, long[] numbers, KeyValues[] lines)
    {
        var messages = new List<IChatMessage>();
        // Numbers and lines belong together by index. If the lengths differ, the surplus is
        // ignored: three numbers and two lines give two messages.
        for (int i = 0; i < Math.Min(numbers.Length, lines.Length); i++)
        {
            string sender = lines[i].GetText(ChatConstants.SenderIdKey) ?? "";
            // Keys are random per client, so only the player's own messages may clear pending
            // ones.
            if (sender == chatUserId) mPending.RemoveAll(pending => pending.Key == lines[i].GetLong(ChatCommands.MESSAGE_KEY));
            messages.Add(new HostedChatMessage(FromWire(lines[i]), sender, channel, numbers[i]));
        }
        if (messages.Count > 0) chatListener.OnGroupMessagesReceived(channel, messages);
    }

    // The capacity includes the two values that the sign-in adds.
    static KeyValues Presence(OnlineStatus status, string text) =>
        new KeyValues(capacity: 4).PutInt(ChatCommands.STATUS_CODE, (int)status).PutUtf(ChatCommands.STATUS_TEXT, text);

    /// <summary>
    /// Nested dictionaries are converted recursively. Null and values of types not listed here are
    /// left out, so a new kind of value needs its own case.
    /// </summary>
    static KeyValues ToWire(IReadOnlyDictionary<string, object?> message)
    {
        var data = new KeyValues(message.Count);
        foreach ((string key, object? value) in message)
        {
            switch (value)
            {
                case string text: data.PutUtf(key, text); break;
                case int number: data.PutInt(key, number); break;
                case long number: data.PutLong(key, number); break;
                case bool flag: data.PutBool(key, flag); break;
                case double number: data.PutDouble(key, number); break;
                case IReadOnlyDictionary<string, object?> inner: data.PutObject(key, ToWire(inner)); break;
            }
        }
        return data;
    }

    /// <summary>
    /// Nested objects become dictionaries too, which lets readers cast them, as for the action of
    /// an invitation.
    /// </summary>
    static Dictionary<string, object?> FromWire(KeyValues data)
    {
        var message = new Dictionary<string, object?>();
        foreach (string key in data.Keys)
        {
            object? value = data.Get(key);
            message.Add(key, value is KeyValues inner ? FromWire(inner) : value);
        }
        return message;
    }

    /// <summary>A message of the player that the service hasn't returned yet.</summary>
    sealed record PendingMessage(string Channel, long Key, KeyValues Message, double WrittenAt);
}
