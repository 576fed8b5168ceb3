using System.Globalization;
using Protocol;
using Protocol.Rooms;

namespace Client;

/// <summary>Keeps the line to the chat service, which tells the player's friends what he is doing.</summary>
public sealed class ChatManager : Component
{
    const string kFriendChats = "fchat";
    const float kServiceEvery = 1, kTriesAgainAfter = 15;

    static ChatManager? sInstance;

    RealtimeClient? mClient;
    bool mIsWanted, mIsSignedIn;
    double mNextTry;

    public static ChatManager? Instance => sInstance.IsAlive() ? sInstance : null;

    public OnlineStatus Status { get; private set; } = OnlineStatus.Online;

    /// <summary>What a friend needs to follow the player into his room.</summary>
    public string StatusText { get; private set; } = "";
    public bool IsConnected => mIsSignedIn && mClient is { IsConnected: true };

    public static void Init() => sInstance = Instance ?? new Node(nameof(ChatManager)) { Lasts = true }.Add<ChatManager>();

    /// <summary>When the player last read each friend's channel.</summary>
    public static Dictionary<string, long> GetCachedFriendChatTimeStamps() =>
        Json.ReadObject(LocalStorage.Instance.GetString(kFriendChats))?.ToDictionary(read => read.Key, read => Convert.ToInt64(read.Value, CultureInfo.InvariantCulture)) ?? [];

    /// <summary>From now on the line is kept open, and opened again when it breaks.</summary>
    public void Connect()
    {
        (mIsWanted, mNextTry) = (true, 0);
        Service();
    }

    /// <summary>For his friends the player is offline.</summary>
    public void Disconnect()
    {
        mIsWanted = false;
        HangUp();
    }

    /// <param name="saveState">It also holds for the next connection.</param>
    public void SetOnlineStatus(OnlineStatus status, string statusText, bool saveState)
    {
        if (saveState) (Status, StatusText) = (status, statusText);
        if (IsConnected) mClient!.SendToZone(ChatCommands.STATUS, Presence(status, statusText));
    }

    protected override void OnCreated() => Schedule(Service, kServiceEvery, kServiceEvery);

    protected override void OnDestroyed() => Disconnect();

    void Service()
    {
        if (NetworkTrouble.Off) HangUp();
        else if (mClient != null) mClient.ProcessEvents();
        else if (mIsWanted && Clock.AppNow >= mNextTry && Device.Network != Network.None) Open();
    }

    void Open()
    {
        mNextTry = Clock.AppNow + kTriesAgainAfter;
        mClient = new RealtimeClient();
        mClient.Connection += OnConnection;
        mClient.LoggedIn += OnSignedIn;
        mClient.LoginError += _ => HangUp();
        mClient.ConnectionLost += _ => HangUp();
        mClient.Connect(new RealtimeSettings(ServerAddress.Current.Host, ServerAddress.Current.RoomPort, ServerTrust.Trusts));
    }

    void OnConnection(bool isOpen, string why)
    {
        if (!isOpen) HangUp();
        mClient?.Login(VLSDKManager.PlayerId, "", ChatCommands.ZONE, Presence(Status, StatusText)
            .PutUtf(Profile.OSTRA_ENGINE_TOKEN, VLSessionManager.GetInstance().GetSessionToken())
            .PutUtf(SFSManager.kApiKey, SFSManager.ApiKey));
    }

    // The player may have gone elsewhere while he was being signed in.
    void OnSignedIn()
    {
        mIsSignedIn = true;
        SetOnlineStatus(Status, StatusText, false);
    }

    void HangUp()
    {
        var client = mClient;
        (mClient, mIsSignedIn) = (null, false);
        client?.Disconnect();
    }

    static KeyValues Presence(OnlineStatus status, string text) => new KeyValues(4).PutInt(ChatCommands.STATUS_CODE, (int)status).PutUtf(ChatCommands.STATUS_TEXT, text);
}
