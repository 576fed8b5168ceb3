using Api;
using Protocol;
using VelMora.Core;

namespace Client;

/// <summary>
/// The game's entry point to the backend. Most operations are extension methods in the classes of this folder, one class for each topic.
/// Callbacks are called on the main thread.
/// </summary>
public sealed class VLSDKManager : ISDKPlayer
{
    public const int REQUEST_EXPIRY_DUR = ChatCommands.INVITATION_SECONDS;

    static VLSDKManager? mInstance;

    /// <summary>The server's time as last reported, in seconds since 1970; 0 until the first reply.</summary>
    static long _ServerTimeStamp;

    /// <summary>Time of this computer's clock, in UTC, at which <see cref="_ServerTimeStamp"/> was reported.</summary>
    static DateTime _CurrentLocalTime;

    readonly PlayerOwned<EscrowManager> mEscrows = new(() => new());
    readonly PlayerOwned<InboxManager> mInbox;
    readonly PlayerOwned<List<VLUser>?> mBlocked = new();
    readonly PlayerOwned<ITaskManager> mTasks;
    CancellationTokenSource? _cts;

    VLSDKManager()
    {
        SDK = new VLOstraSDK(cohorts => OnCohortInfoUpdated?.Invoke(cohorts));
        VLSessionManager.Init();
        SDK.RegisterService(new VLPlayerClient());
        SDK.RegisterService(new AnnounceService());
        SDK.RegisterService(new SpinnerRewardService());
        SDK.RegisterService(new OfferPackService());
        SDK.RegisterService(new GameServerService());
        SDK.RegisterService(new CreatorCodeService(SDK));
        SDK.RegisterPlayerService(new PlayerItemService());
        SDK.RegisterPlayerService(new PlayerCrateService(PlayerItemService));
        VLPurchaseRequestManager.Init(SDK.GetGRPCChannel(), SDK.Records.OnUpdatedPlayerGame);
        VLCalendarManager.Init(SDK.GetGRPCChannel(), SDK.Records.OnUpdatedPlayerGame);
        VLMatchManager.Instance.Init(SDK.GetGRPCChannel());
        mInbox = new(() => new(SDK.PlayerInboxService));
        MissionService = new MissionClient(SDK.GetGRPCChannel(), SDK.Records.OnUpdatedPlayerGame);
        mTasks = new(() => new PlayerTaskManager(SDK.taskClient));
        GameActionManager.SDKActions.OnPlayerLoggedIn += (_, _, _, _) => this.LoadBlockedList();
    }

    public static VLSDKManager Instance => mInstance ??= new VLSDKManager();

    public VLOstraSDK SDK { get; }
    public OnCohortUpdatedDel? OnCohortInfoUpdated { get; set; }
    public EscrowManager escrowManager => mEscrows.Value;
    public IPlayerInboxService PlayerInboxManager => mInbox.Value;
    public MissionClient MissionService { get; }
    public ITaskManager TaskManager => mTasks.Value;

    /// <summary>The players whom the signed-in player has blocked; null until they are loaded or the player blocks somebody.</summary>
    public List<VLUser>? BlockedList
    {
        get => mBlocked.Value;
        set => mBlocked.Value = value;
    }

    public VLVersion CurrentVersion => SDK.statusService.CurrentVersion;
    public IGameServerService? GameServerService => GetRegisteredService(ServiceIds.GameServerId) as IGameServerService;
    public IPlayerItemService PlayerItemService => (IPlayerItemService)GetRegisteredService(Client.PlayerItemService.Id)!;
    public IAnnouncementService AnnouncementService => (IAnnouncementService)GetRegisteredService(ServiceIds.AnnouncementId)!;
    public ISpinnerRewardService SpinnerService => (ISpinnerRewardService)GetRegisteredService(ServiceIds.SpinnerId)!;
    public IOfferPackService OfferPackService => (IOfferPackService)GetRegisteredService(ServiceIds.OfferPackId)!;
    public PlayerCrateService PlayerCrateService => (PlayerCrateService)GetRegisteredService(ServiceIds.CrateId)!;
    public CreatorCodeService CreatorCodeService => (CreatorCodeService)GetRegisteredService(ServiceIds.CreatorCodeId)!;

    public static bool IsInitialized => Instance.SDK.IsInitialized;
    public static bool IsSessionValid => Instance.SDK.IsSessionValid;
    public static string PlayerId => Instance.SDK.PlayerId;
    public static string PlayerDisplayName => Instance.SDK.PlayerName;

    /// <summary>Whether the account id is that of the signed-in player.</summary>
    public static bool IsMe(string? playerId) => playerId is { Length: > 0 } && playerId == PlayerId;

    /// <summary>Whether the id is that of the signed-in player in the current room.</summary>
    public static bool IsMe(Protocol.Rooms.RoomId? id) => GameManager.GetInstance().GameData.IsMe(id);

    public static string PlayerIdForDisplay => CurrentPlayer?.shortId is { Length: > 0 } shortId ? shortId : PlayerId;

    /// <summary>Always empty, since players can't sign in by phone.</summary>
    public static string PlayerPhoneNumber => "";

    /// <summary>The backend only knows Android and iOS, so computers count as Android devices.</summary>
    public static VLDeviceType DeviceType => VLDeviceType.ANDROID;
    public static bool IsPlayerLoggedIn => CurrentPlayerGame is not null;
    public static bool IsExistingPlayer => IsPlayerLoggedIn;
    public static bool IsCachedUser => Instance.SDK.IsPlayerIdCached();
    public static bool HasRegisteredWithPhone => CurrentPlayer?.IsProfileIdentityLinked(VLProfileType.PHONE) ?? false;
    public static bool IsRegisteredPhoneUser => HasRegisteredWithPhone;
    public static bool IsRegisteredDevice => !HasRegisteredWithPhone && IsCachedUser;
    public static VLPlayerGame? CurrentPlayerGame => Instance.SDK.CurrPlayerGame;
    public static Dictionary<string, object?>? AvatarParts => CurrentPlayerGame?.avatarParts is { Count: > 0 } parts ? parts : null;
    public VLPlayerProfile? Profile => CurrentPlayer;
    public VLPlayerGame? Game => CurrentPlayerGame;
    public IPlayerItemInventory? ItemInventory => CurrentPlayerGame;

    /// <summary>Profile of the signed-in player, with the address of the profile image.</summary>
    public static VLPlayerProfile? CurrentPlayer
    {
        get
        {
            var profile = Instance.SDK.CurrPlayerProfile;
            // The image's address comes from the player's record. It is copied at each read, since a reply may have replaced the profile or the record.
            profile?.SetProfilePicUrl(CurrentPlayerGame?.AvatarResource?.url ?? "");
            return profile;
        }
    }

    /// <summary>Estimated time of the server in seconds since 1970; 0 until the first reply has reported it.</summary>
    public static long ServerTimestamp
    {
        get
        {
            if (_ServerTimeStamp == 0) return 0;
            long secondsSinceReport = (long)(Clock.Utc - _CurrentLocalTime).TotalSeconds;
            // The reported time and the seconds since then are both rounded down, so one second is added.
            return _ServerTimeStamp + secondsSinceReport + 1;
        }
        set
        {
            _ServerTimeStamp = value;
            _CurrentLocalTime = Clock.Utc;
        }
    }

    public static DateTime ServerTime => ServerTimestamp == 0 ? DateTime.MinValue : Util.FromUnixTimestamp(ServerTimestamp);

    /// <summary>Converts a time of the server to this computer's clock, which may be wrong. Both are in seconds since 1970.</summary>
    public static long ToLocalClock(long timestamp) =>
        ServerTimestamp == 0 ? timestamp : timestamp + Util.CurrentUTCTimestamp - ServerTimestamp;

    public static void UpdateServerTime(long timeStamp)
    {
        if (timeStamp > 0)
            ServerTimestamp = timeStamp;
    }

    public GRPCClientBase? GetRegisteredService(string id) => SDK.GetService(id);
    public IGameEventService GetGameEventService() => SDK.gameEventService;
    public IPreRegistrationService GetPreRegistrationService() => SDK.preRegistrationService;

    /// <summary>Syncs the configuration files and signs in the player who last played on this computer. May be called again after a failure.</summary>
    public void Init(Action<VLAPIResponse<VLPlayerProfile>>? onInitCallback, Action<float>? onUpdateProgress = null,
        Func<IReadOnlyDictionary<string, object?>?>? getPlayerDetailsFuncForMigration = null) =>
        Answer(SDK.Init(onUpdateProgress, getPlayerDetailsFuncForMigration), response =>
        {
            if (response.IsSuccess && PlayerId != "")
                VLFriendManager.Instance.Refresh(VLConstants.ClientGameId);
            onInitCallback?.Invoke(response);
        });

    public void Connect(bool isForce, Action<VLAPIResponse<VLPlayerProfile>>? callback) => Answer(SDK.Connect(isForce), callback);

    public static void CheckServerStatus(Action<bool, string>? callback) => Instance.SDK.StatusPing(callback);

    public void CreateSession(string playerId, Action<VLAPIResponse<VLPlayerProfile>, string>? callback, bool forceSession) =>
        Answer(SDK.SessionCreate(playerId, forceSession), session => callback?.Invoke(session.Response, session.Token));

    public void ValidateSession(string playerId, Action<VLAPIResponse<bool>>? callback)
    {
        if (CurrentPlayer is null)
            callback?.Invoke(new VLAPIResponse<bool>(ErrorCode.UnknownError, "Invalid session"));
        else
            Answer(SDK.SessionValidate(playerId), callback);
    }

    public Task<VLUpdateInfo?> CheckUpdate(string playerId, string currentVersion) => CheckUpdate(VLConstants.ClientGameId, playerId, currentVersion);
    public Task<VLUpdateInfo?> CheckUpdate(string gameId, string playerId, string currentVersion) =>
        SDK.statusService.CheckUpdate(gameId, playerId, currentVersion);
    public Task<List<VLMaintenanceInfo>?> CheckMaintenance(string playerId) => SDK.statusService.CheckMaintenance(playerId);
    public Task<VLMaintenanceInfo?> CheckMaintenance(string gameId, string playerId) => SDK.statusService.CheckMaintenance(gameId, playerId);

    public void SyncPlatformConfigs(VLConfigService.SyncedFile? callback = null, Action<bool>? onSyncDone = null) =>
        SDK.SyncPlatformConfigs(callback, onSyncDone).Forget();

    /// <summary>Syncs the configuration files. <paramref name="onSyncDone"/> gets true if the server has at least one of them.</summary>
    public void SyncGameConfigs(string directoryRootPath, IReadOnlyDictionary<string, string> versionDictionary,
        VLConfigService.SyncedFile? callback, Action<bool>? onSyncDone) =>
        SDK.SyncGameConfigs(directoryRootPath, versionDictionary, callback, onSyncDone).Forget();

    public void FetchConfig(string config, string label, Action<VLAPIResponse<string>>? callback) => Answer(SDK.FetchConfig(config, label), callback);

    /// <summary>Searches for players. The callback receives whether the search has succeeded, and the players found.</summary>
    public void SearchPlayers(string searchTerm, VLSearchType searchType, int pageNumber, int recordsPerPage, CancellationToken cancellation,
        Action<bool, List<VLPlayerProfile>?>? callback, string gameId = "") =>
        Answer(SDK.Social.SearchPlayers(searchTerm, searchType, pageNumber, recordsPerPage, cancellation, gameId),
            response => callback?.Invoke(response.IsSuccess, response.Response));

    /// <summary>Searches for players. Cancels the previous search, whose callback is then not called.</summary>
    public void SearchPlayers(string searchTerm, int pageNumber, int recordsPerPage, Action<bool, List<VLPlayerProfile>?>? callback, string gameId = "")
    {
        StopSearch();
        var search = new CancellationTokenSource();
        _cts = search;
        SearchPlayers(searchTerm, VLSearchType.DETAILED, pageNumber, recordsPerPage, search.Token, (isSuccess, players) =>
        {
            if (!search.IsCancellationRequested)
                callback?.Invoke(isSuccess, players);
        }, gameId);
    }

    public void StopSearch()
    {
        _cts?.Cancel();
        _cts = null;
    }

    /// <summary>Calls the callback with the result of a backend call, on the main thread.</summary>
    internal static void Answer<T>(Task<T> call, Action<T>? callback) => Deliver(call, callback).Forget();

    static async Task Deliver<T>(Task<T> call, Action<T>? callback)
    {
        var response = await call;
        if (callback != null)
            VLDispatcher.Instance.ToMainThread(() => callback(response));
    }
}
