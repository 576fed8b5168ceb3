using Api;
using Grpc.Core;
using Tarsel.Core;
using Tarsel.PushNotifications;
using VelMora;

namespace Client;

/// <summary>Receives the full address of a short link.</summary>
public delegate void OnFirebaseDynamicLinkReceivedDel(string url);

/// <summary>
/// Receives push messages over a connection of its own, even while the game is minimised: then no frames run, and the chat is disconnected. Also passes on the
/// full addresses of short links.
/// </summary>
public sealed class VLFirebaseManager : Component
{
    static readonly TimeSpan sRetryDelay = TimeSpan.FromSeconds(5);

    CancellationTokenSource mListening = new();
    Pushes.PushesClient mClient = null!;
    volatile bool mIsMinimised;
    bool isListenerAdded;

    /// <summary>Full address of the short link that is being followed; null if there is none. Further clicks on that link are ignored.</summary>
    string? cachedDynamicLink;

    public static event OnFirebaseDynamicLinkReceivedDel? OnFirebaseDynamicLinkReceived;

    public static VLFirebaseManager Instance =>
        Scenes.Find<VLFirebaseManager>() ?? new Node(nameof(VLFirebaseManager)) { Lasts = true }.Add<VLFirebaseManager>();

    static GameManager Game => GameManager.GetInstance();

    /// <summary>Starts to listen for push messages at the next sign-in.</summary>
    public void Init(ChannelBase channel)
    {
        mClient = new(channel);
        if (isListenerAdded) return;
        isListenerAdded = true;
        GameActionManager.SDKActions.OnPlayerLoggedIn += OnPlayerLoggedIn;
    }

    public void CacheDynamicLink(string url) => cachedDynamicLink = url;
    public void ClearCachedDynamicLink() => cachedDynamicLink = null;

    public void OnDynamicLink(string url)
    {
        if (url == cachedDynamicLink) return;
        CacheDynamicLink(url);
        OnFirebaseDynamicLinkReceived?.Invoke(url);
    }

    protected override void OnPaused(bool paused) => mIsMinimised = paused;

    protected override void OnDestroyed()
    {
        GameActionManager.SDKActions.OnPlayerLoggedIn -= OnPlayerLoggedIn;
        mListening.Cancel();
    }

    void OnPlayerLoggedIn(string playerId, string playerName, bool isNewProfile, bool isTester)
    {
        mListening.Cancel();
        mListening = new();
        var stop = mListening.Token;
        VLDispatcher.Instance.ToBackgroundThread(() => Listen(playerId, stop).Forget());
    }

    /// <summary>Receives push messages on another thread, since the main thread rests while the game is minimised.</summary>
    async Task Listen(string playerId, CancellationToken stop)
    {
        // Ends with an exception when `stop` is cancelled.
        while (true)
        {
            try
            {
                using var call = mClient.Listen(new ListenRequest { PlayerId = playerId }, VLPlayerClient.GetHeaderMetaData(), cancellationToken: stop);
                await foreach (var push in call.ResponseStream.ReadAllAsync(stop)) Receive(push);
            }
            catch (RpcException)
            {
                // The server can't be reached, or another device plays with this account.
            }
            await Task.Delay(sRetryDelay, stop);
        }
    }

    void Receive(Push push)
    {
        // The first message only confirms the connection, and is empty.
        if (push.Data.Count == 0) return;
        if (mIsMinimised && !IsMuted(push)) PushnotificationManager.Show(push, () => OnMessageReceived(push.Data, wasOpened: true));
        VLDispatcher.Instance.ToMainThread(() => OnMessageReceived(push.Data, wasOpened: false));
    }

    /// <summary>Whether the player has muted messages of this kind in the game. They then don't appear on the desktop either.</summary>
    static bool IsMuted(Push push)
    {
        var type = push.Data.GetValueOrDefault(DeeplinkConstants.DeeplinkTypeKey) switch
        {
            DeeplinkConstants.FriendRequestType => InAppNotificationType.eFriendRequestRecived,
            DeeplinkConstants.MatchRequestType => InAppNotificationType.eMatchRequest,
            _ => InAppNotificationType.eGeneral,
        };
        return !StreamerModeManager.Instance.CanShowNotificationFor(type);
    }

    /// <param name="wasOpened">True if the player has clicked the message on the desktop; false if it has only arrived.</param>
    void OnMessageReceived(IReadOnlyDictionary<string, string> data, bool wasOpened)
    {
        var link = VLDeeplinkData.FromStringDictionary(data);
        if (link.DeeplinkType == DeeplinkConstants.RefreshConfigType) VLSDKManager.Instance.SyncPlatformConfigs();
        bool isInShooterTutorial = Game is { IsPWTutorial: true, IsTryHeroTutorial: false };
        if (isInShooterTutorial || TutorialManager.Instance?.IsCoreTutorialInProgress() == true) return;
        if (wasOpened) DeeplinkManager.HandleRemoteNotificationOpened(link);
        else ProcessNotification(link);
    }

    /// <summary>
    /// Handles a push message that arrives while the game runs. Only accepted invitations to the game matter here: requests also arrive through the chat, and
    /// pokes are kept in the inbox.
    /// </summary>
    static void ProcessNotification(VLDeeplinkData link)
    {
        if (link.DeeplinkType == DeeplinkConstants.ReferralAcceptType) Game.referralManager?.FriendJoined(link);
    }
}
