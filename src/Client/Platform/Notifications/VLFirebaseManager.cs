using Api;
using Grpc.Core;
using Tarsel.Core;
using Tarsel.PushNotifications;
using VelMora;

namespace Client;

/// <summary>The whole address behind a short link.</summary>
public delegate void OnFirebaseDynamicLinkReceivedDel(string url);

/// <summary>
/// Hears on a line of its own what friends send, also while the game is minimised: then no frame runs and the chat is left.
/// Also passes on what short links turn out to mean.
/// </summary>
public sealed class VLFirebaseManager : Component
{
    static readonly TimeSpan sCallsAgain = TimeSpan.FromSeconds(5);

    CancellationTokenSource mLine = new();
    Pushes.PushesClient mClient = null!;
    volatile bool mIsMinimised;
    bool isListenerAdded;

    /// <summary>Still on its way; an impatient player clicks it more than once.</summary>
    string? cachedDynamicLink;

    public static event OnFirebaseDynamicLinkReceivedDel? OnFirebaseDynamicLinkReceived;

    public static VLFirebaseManager Instance =>
        Scenes.Find<VLFirebaseManager>() ?? new Node(nameof(VLFirebaseManager)) { Lasts = true }.Add<VLFirebaseManager>();

    static GameManager Game => GameManager.GetInstance();

    /// <summary>Listens from the next sign-in on.</summary>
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
        mLine.Cancel();
    }

    void OnPlayerLoggedIn(string playerId, string playerName, bool isNewProfile, bool isTester)
    {
        mLine.Cancel();
        mLine = new();
        var stop = mLine.Token;
        VLDispatcher.Instance.ToBackgroundThread(() => Listen(playerId, stop).Forget());
    }

    /// <summary>Runs beside the main thread, which rests while the game is minimised.</summary>
    async Task Listen(string playerId, CancellationToken stop)
    {
        while (true)
        {
            try
            {
                using var line = mClient.Listen(new ListenRequest { PlayerId = playerId }, VLPlayerClient.GetHeaderMetaData(), cancellationToken: stop);
                await foreach (var push in line.ResponseStream.ReadAllAsync(stop)) Hear(push);
            }
            catch (RpcException)
            {
                // the server is away, or another device plays this account
            }
            await Task.Delay(sCallsAgain, stop);
        }
    }

    void Hear(Push push)
    {
        if (push.Data.Count == 0) return;
        if (mIsMinimised && !IsMuted(push)) PushnotificationManager.Show(push, () => OnMessageReceived(push.Data, wasOpened: true));
        VLDispatcher.Instance.ToMainThread(() => OnMessageReceived(push.Data, wasOpened: false));
    }

    /// <summary>What the player mutes in the game shall not find him on his desktop either.</summary>
    static bool IsMuted(Push push) => !StreamerModeManager.Instance.CanShowNotificationFor(push.Data.GetValueOrDefault(DeeplinkConstants.DeeplinkTypeKey) switch
    {
        DeeplinkConstants.FriendRequestType => InAppNotificationType.eFriendRequestRecived,
        DeeplinkConstants.MatchRequestType => InAppNotificationType.eMatchRequest,
        _ => InAppNotificationType.eGeneral,
    });

    /// <param name="wasOpened">The player clicked it on his desktop; else it only came.</param>
    void OnMessageReceived(IReadOnlyDictionary<string, string> data, bool wasOpened)
    {
        var record = VLDeeplinkData.FromStringDictionary(data);
        if (record.DeeplinkType == DeeplinkConstants.RefreshConfigType) VLSDKManager.Instance.SyncPlatformConfigs();
        if (Game is { IsPWTutorial: true, IsTryHeroTutorial: false } || TutorialManager.Instance?.IsCoreTutorialInProgress() == true) return;
        if (wasOpened) DeeplinkManager.HandleRemoteNotificationOpened(record);
        else ProcessNotification(record);
    }

    /// <summary>What else comes while the game runs, the chat has told already.</summary>
    static void ProcessNotification(VLDeeplinkData record)
    {
        if (record.DeeplinkType == DeeplinkConstants.ReferralAcceptType) Game.referralManager?.FriendJoined(record);
    }
}
