/*
 * Offers the game a single object, made at the first use of Instance, whose methods call the
 * backend and answer through callbacks. A typical method takes a task from SDK and hands it to
 * Answer, which starts Deliver and returns; Deliver awaits the task and then calls the callback.
 * Init runs Start, which signs in the cached player and then asks for the blocked list and the
 * friends. The object keeps the blocked list and the means to cancel a search, while the server's
 * clock lives in static fields.
 */
using Api;
using Protocol;

namespace Client;

/// <summary>The game's way to the backend. Every callback is called exactly once, on the main thread, and may be left out.</summary>
public sealed partial class VLSDKManager
{
    public const int REQUEST_EXPIRY_DUR = 120;
    /// <summary>
    /// Used as the page size together with page 1, to ask for the whole blocked list in one call.
    /// </summary>
    const int kAllBlocked = 10_000;

    static VLSDKManager? mInstance;
    /// <summary>
    /// The time the server told last, in seconds since 1970, or 0 if it hasn't told yet. It only
    /// has a meaning together with _CurrentLocalTime, the device's time at that same moment. As
    /// both are static, the clock can be set without creating the instance.
    /// </summary>
    static long _ServerTimeStamp;
    static DateTime _CurrentLocalTime;

    /// <summary>
    /// Belongs to the latest search; null before the first one and after StopSearch.
    /// </summary>
    CancellationTokenSource? _cts;
    IGameEventService? mGameEventService;

    /// <summary>
    /// mInstance is assigned only when this constructor has returned. Nothing that runs in here may
    /// therefore read Instance, or static members such as PlayerId that go through it: that would
    /// start another constructor, and so on without end.
    /// </summary>
    VLSDKManager()
    {
        // The property is read when cohorts arrive, not now, so handlers that are set later are
        // called too.
        SDK = new VLOstraSDK(cohorts => OnCohortInfoUpdated?.Invoke(cohorts));
        VLSessionManager.Init();
        SDK.RegisterService(new VLPlayerClient());
        SDK.RegisterService(new GameServerService());
        SDK.RegisterService(new AnnounceService());
        SDK.RegisterService(new SpinnerRewardService());
        SDK.RegisterService(new OfferPackService());
        SDK.RegisterPlayerService(new PlayerItemService());
        // Has to follow the registration of PlayerItemService. The property used here looks that
        // service up by its id and would give null before.
        SDK.RegisterPlayerService(new PlayerCrateService(PlayerItemService));
        // Purchases and the calendar get the same handler for a changed record, so updates from
        // both end up in SDK.Records.
        VLPurchaseRequestManager.Init(SDK.GetGRPCChannel(), SDK.Records.OnUpdatedPlayerGame);
        VLCalendarManager.Init(SDK.GetGRPCChannel(), SDK.Records.OnUpdatedPlayerGame);
        VLMatchManager.Instance.Init(SDK.GetGRPCChannel());
        PlayerInboxManager = new InboxManager(SDK.Messages);
    }

    public static VLSDKManager Instance => mInstance ??= new VLSDKManager();

    public VLOstraSDK SDK { get; }
    public Action<List<string>>? OnCohortInfoUpdated { get; set; }

    public static bool IsInitialized => Instance.SDK.IsInitialized;
    public static bool IsSessionValid => Instance.SDK.IsSessionValid;
    public VLVersion CurrentVersion => SDK.StatusService.CurrentVersion;
    public GRPCClientBase? GetRegisteredService(string id) => SDK.GetService(id);
    /// <summary>
    /// Gives null if nothing suitable is registered, so callers must check. PlayerItemService below
    /// casts instead and counts on the constructor's registration.
    /// </summary>
    public IGameServerService? GameServerService => SDK.GetService(ServiceIds.GameServerId) as IGameServerService;
    /// <summary>
    /// Made at the first call and then kept, so callers share one service.
    /// </summary>
    public IGameEventService GetGameEventService() => mGameEventService ??= new GameEventService(SDK.GetGRPCChannel());
    public IPlayerItemService PlayerItemService => (IPlayerItemService)SDK.GetService("PlayerItem")!;

    /// <summary>Starts, and starts again after a failure.</summary>
    public void Init(Action<VLAPIResponse<VLPlayerProfile>>? onInitCallback, Action<float>? onUpdateProgress = null) =>
        Answer(Start(onUpdateProgress), onInitCallback);

    public void Connect(bool isForce, Action<VLAPIResponse<VLPlayerProfile>>? callback) => Answer(SDK.Connect(isForce), callback);

    async Task<VLAPIResponse<VLPlayerProfile>> Start(Action<float>? onProgress)
    {
        var response = await SDK.Init(onProgress);
        // A success with an empty player id means that nobody has played here yet, so there are no
        // lists to ask for.
        if (!response.IsSuccess || PlayerId == "")
            return response;
        // Not awaited: the callback of Init may come before BlockedList is filled, and
        // IsUserBlocked answers false until then.
        GetBlockedList(VLConstants.ClientGameId, PlayerId, kAllBlocked, 1, null);
        VLFriendManager.Instance.Refresh(VLConstants.ClientGameId);
        return response;
    }

    // The server's clock, by which everything in the game ends.

    public static void UpdateServerTime(long timeStamp)
    {
        // Zero would mean that the server hasn't told the time, so values from 0 down are ignored
        // and the last known time runs on.
        if (timeStamp > 0)
            ServerTimestamp = timeStamp;
    }

    /// <summary>Seconds since 1970; 0 until the server has told.</summary>
    public static long ServerTimestamp
    {
        // Adds the time passed on the device since the server told its own. If it told 1000 and
        // 5.7 seconds have passed, the cast cuts these to 5 and the result is 1000 + 5 + 1 = 1006.
        // Right after setting 1000 it is 1001.
        get => _ServerTimeStamp == 0 ? 0 : _ServerTimeStamp + (long)(Clock.Utc - _CurrentLocalTime).TotalSeconds + 1;
        // Both fields change together, since the getter measures from the device's time that
        // belongs to this value.
        set => (_ServerTimeStamp, _CurrentLocalTime) = (value, Clock.Utc);
    }

    /// <summary>
    /// MinValue marks the time as unknown, so check for it before comparing dates.
    /// </summary>
    public static DateTime ServerTime => ServerTimestamp == 0 ? DateTime.MinValue : Util.FromUnixTimestamp(ServerTimestamp);

    // Sessions.

    public void CreateSession(string playerId, Action<VLAPIResponse<VLPlayerProfile>, string>? callback, bool forceSession) =>
        Answer(SDK.SessionCreate(playerId, forceSession), session => callback?.Invoke(session.Response, session.Token));

    public void ValidateSession(string playerId, Action<VLAPIResponse<bool>>? callback) => Answer(SDK.SessionValidate(playerId), callback);

    // The signed-in player.

    public static string PlayerId => Instance.SDK.PlayerId;
    public static string PlayerDisplayName => Instance.SDK.PlayerName;
    /// <summary>
    /// Falls back to the full id if there is no profile or its short id is empty.
    /// </summary>
    public static string PlayerIdForDisplay => CurrentPlayer?.shortId is { Length: > 0 } shortId ? shortId : PlayerId;
    /// <summary>
    /// It is the record that counts, not the profile: while Connect has the profile but not yet a
    /// record, this can still be false.
    /// </summary>
    public static bool IsPlayerLoggedIn => CurrentPlayerGame is not null;
    public static bool IsExistingPlayer => IsPlayerLoggedIn;
    public static bool IsCachedUser => Instance.SDK.IsPlayerIdCached();
    public static bool IsRegisteredPhoneUser => CurrentPlayer?.IsProfileIdentityLinked(VLProfileType.PHONE) ?? false;
    /// <summary>
    /// Without a profile no phone counts as linked, so a cached id alone makes this true.
    /// </summary>
    public static bool IsRegisteredDevice => !IsRegisteredPhoneUser && IsCachedUser;
    public static VLPlayerGame? CurrentPlayerGame => Instance.SDK.CurrPlayerGame;
    /// <summary>
    /// An empty set of parts is given as null too, so callers need only one check.
    /// </summary>
    public static Dictionary<string, object?>? AvatarParts => CurrentPlayerGame?.avatarParts is { Count: > 0 } parts ? parts : null;
    public VLPlayerProfile? Profile => CurrentPlayer;
    public VLPlayerGame? Game => CurrentPlayerGame;
    public IPlayerItemInventory? ItemInventory => CurrentPlayerGame;

    public static VLPlayerProfile? CurrentPlayer
    {
        get
        {
            // Reading has an effect: the avatar's picture address is copied from the record into
            // the profile, or "" if there is none. The picture thus follows the record, but only
            // for those who read the profile through this property.
            var profile = Instance.SDK.CurrPlayerProfile;
            profile?.SetProfilePicUrl(CurrentPlayerGame?.AvatarResource?.url ?? "");
            return profile;
        }
    }

    /// <summary>The first start: makes the player of this device.</summary>
    public void RegisterWithDevice(string displayName, Action<VLRegisterResponse>? callback) =>
        Answer(SDK.Accounts.RegisterWithDeviceId(TarselDeviceInfo.DeviceId, displayName, $"zor-{Guid.NewGuid()}"), callback);

    public void RegisterGuest(string referralCode, Action<VLRegisterResponse>? callback) => Answer(SDK.Accounts.RegisterGuest(referralCode), callback);

    /// <summary>
    /// The id goes before the phone number in the call below, the other way round than in this
    /// method. Both are strings, so keep an eye on the order.
    /// </summary>
    public void RegisterWithPhone(bool isOTPRequired, string phoneNumber, string otp, string playerId, string userName, string displayName, Gender gender, Action<VLRegisterResponse>? callback) =>
        Answer(SDK.Accounts.RegisterPhone(isOTPRequired, playerId, phoneNumber, otp, userName, displayName, gender), response =>
        {
            // The id is taken from the response, and the list is fetched only if there is one. A
            // response without a profile, or with an empty id, goes straight to the callback.
            if (response.profile is { playerId: not "" } profile)
                GetBlockedList(VLConstants.ClientGameId, profile.playerId, kAllBlocked, 1, null);
            callback?.Invoke(response);
        });

    /// <summary>The callback gets the success, a message and the player.</summary>
    public void RestorePlayer(string profileId, VLProfileType type, Action<bool, string, VLPlayerProfile?>? callback, string proof) =>
        Answer(SDK.Accounts.RestorePlayer(profileId, type, proof), response => callback?.Invoke(response.IsSuccess, response.StatusMessage, response.Response));

    public void LinkProfileType(VLProfileType profileType, string playerId, string gameHubId, string token, Action<VLRegisterResponse>? callback, string userName, string displayName) =>
        Answer(SDK.Accounts.LinkProfileType(profileType, playerId, gameHubId, token, userName, displayName), callback);

    /// <summary>
    /// Missing custom data is sent as an empty string.
    /// </summary>
    public void FetchReferralCode(string gameId, string playerId, string? referalCustomData, int purpose, Action<VLAPIResponse<string>>? callback) =>
        Answer(SDK.Accounts.FetchReferralCode(gameId, playerId, referalCustomData ?? "", purpose), callback);

    public void ConsumeReferralCode(string playerId, string referralCode, string referralType, Action<VLAPIResponse<string>>? callback) =>
        Answer(SDK.Accounts.ConsumeReferralCode(playerId, referralCode, referralType), callback);

    public void CheckIfUserNameExists(string userName, Action<VLAPIResponse<bool>>? callback, string playerId = "") =>
        Answer(SDK.Accounts.CheckIfUserNameExists(userName, playerId), callback);

    public void UpdatePlayer(string displayName, string userName, Gender gender, Action<VLAPIResponse<VLPlayerProfile>>? callback) =>
        Answer(SDK.Accounts.UpdatePlayer(displayName, userName, gender), callback);

    public void UpdateCountry(string country, Action<VLAPIResponse<VLPlayerProfile>>? callback) => Answer(SDK.Accounts.UpdateCountry(country), callback);

    public void SendPushToken(string pushToken)
    {
        // Kept even if empty, but only a token with content is sent to the server. The result of
        // sending is not reported to anyone.
        SDK.PushToken = pushToken;
        if (pushToken != "")
            Answer(SDK.Accounts.UpdatePushToken(pushToken), null);
    }

    /// <summary>The country that this device is in; empty if nobody knows.</summary>
    public async Task<string> GetDeviceCountryISO()
    {
        var address = GameSettingsManager.ConfigDetails.CountrySearchUrl;
        // Without an address in the settings there is no lookup at all.
        if (address == "")
            return "";
        try
        {
            // Expects a JSON object with a "country" field. If the field is missing or isn't a
            // string, the result is empty.
            return Json.ReadObject(await Web.Http.GetStringAsync(address))?.GetValueOrDefault("country") as string ?? "";
        }
        catch (Exception error) when (error is HttpRequestException or OperationCanceledException or InvalidOperationException)
        {
            // An unreachable server, a timeout, which HttpClient reports as a cancellation, and an
            // unusable address all count as "nobody knows". Other exceptions go on to the caller.
            return "";
        }
    }

    // The player's record.

    public void GetPlayerGame(string gameId, string playerId, Action<VLAPIResponse<VLPlayerGame>>? callback = null) =>
        Answer(SDK.Records.GetPlayerGame(playerId, gameId), callback);

    public void GetPlayer(string playerId, Action<VLAPIResponse<VLPlayerProfile>>? callback) => Answer(SDK.Records.GetPlayer(playerId), callback);

    public void EquipItems(string playerId, string gameId, VLPlayerGame record, IReadOnlyDictionary<string, string> itemsBySlot, Action<VLAPIResponse<VLPlayerGame>>? callback) =>
        Answer(SDK.Records.EquipWithItems(playerId, gameId, record, itemsBySlot), callback);

    public void UpdatePlayerGameCustomInfo(string playerId, string gameId, IReadOnlyDictionary<string, string> info, Action<VLAPIResponse<VLPlayerGame>>? callback)
    {
        // The values are written into the current record, and that record is what gets sent.
        // Without one there is nothing to change, and the callback is called before this method
        // returns.
        if (CurrentPlayerGame is not { } record)
        {
            callback?.Invoke(new VLAPIResponse<VLPlayerGame>(ErrorCode.InvalidPlayer, ErrorMessages.PLAYER_NOT_REGISTERED));
            return;
        }
        // Keys that are not in info keep their values, since only the given ones are set.
        foreach (var (key, value) in info)
            record.SetCustomInfo(key, value);
        Answer(SDK.Records.UpdatePlayerGame(playerId, gameId, record), callback);
    }

    // Items.

    public void ClaimItem(string itemId, ClaimType claimType, Action<VLAPIResponse<IEnumerable<Reward>>>? callback) =>
        Answer(PlayerItemService.ClaimItem(VLConstants.ClientGameId, PlayerId, itemId, claimType), callback);

    public void SellItem(string itemId, int quantity, Action<VLAPIResponse<SellItemResponse>>? callback) =>
        Answer(PlayerItemService.SellItem(VLConstants.ClientGameId, PlayerId, itemId, quantity), callback);

    public void GetLevelProgressionClaimStatus(Action<VLAPIResponse<GetLevelProgressionRewardStatusReply>>? callback) =>
        Answer(PlayerItemService.GetLevelProgressionClaimStatus(VLConstants.ClientGameId, PlayerId), callback);

    public Task<VLAPIResponse<ConvertRewardResponse>> ConvertReward(string itemId, ConvertRewardType convertType) =>
        PlayerItemService.ConvertReward(VLConstants.ClientGameId, PlayerId, itemId, convertType);

    // Friends, blocked players, searches and reports.

    public List<VLUser>? BlockedList { get; set; }

    public List<PlayerReportReason> PlayerReportReasons { get; } =
    [
        new(ReportReason.Harassment, "Harassment"), new(ReportReason.SuspectedHacker, "Suspected Hacker"), new(ReportReason.BadName, "Inappropriate Name"),
        new(ReportReason.AbusiveLanguage, "Abusive"), new(ReportReason.Spam, "Spammer"), new(ReportReason.Other, "Other"),
    ];

    /// <summary>
    /// Doesn't use Answer: the callback is handed on, and Social has to call it. GetFriendList does
    /// the same by putting it into the request.
    /// </summary>
    public void GetAllMyFriends(string gameId, Action<VLAPIResponse<GetFriendResponse>>? callback, bool forceRefresh = false) =>
        SDK.Social.GetAllMyFriends(gameId, callback, forceRefresh);

    public void GetFriendList(string gameId, int count, int pageNum, Action<VLAPIResponse<GetFriendResponse>>? callback) =>
        SDK.Social.GetPlayerFriends(new GetFriendRequest(PlayerId, gameId, count, pageNum, callback)).Forget();

    /// <summary>Remembers on the server that this friend was removed, even if the removal failed.</summary>
    public void RemoveFriend(string friendId, string gameId, Action<VLAPIResponse<bool>>? callback) =>
        Answer(SDK.Social.RemoveFriend(friendId, gameId), response =>
        {
            // Done before the callback, so that whoever hears of the removal finds the friend
            // marked already.
            VelMora.VLClientManagedDataManager.Instance.AddToSoftDeletedFriends(friendId, true);
            callback?.Invoke(response);
        });

    /// <summary>
    /// Looks only at the list held here and doesn't ask the server. While no list has been loaded,
    /// nobody counts as blocked.
    /// </summary>
    public bool IsUserBlocked(string userId) => BlockedList?.Exists(user => user.playerId == userId) ?? false;

    public void AddToBlockList(VLUser user)
    {
        // Keeps a player from being listed twice, and makes the list if none has been loaded yet.
        if (!IsUserBlocked(user.playerId))
            (BlockedList ??= []).Add(user);
    }

    public void RemoveFromBlockList(string userId) => BlockedList?.RemoveAll(user => user.playerId == userId);

    /// <summary>The callback gets the success, a message and the player's id.</summary>
    public void BlockUser(string gameId, VLUser user, Action<bool, string, string>? callback) =>
        Answer(SDK.Social.BlockUser(gameId, PlayerId, user), response =>
        {
            // The list changes only once the server has agreed, and before the callback, which can
            // therefore rely on IsUserBlocked.
            if (response.IsSuccess)
                AddToBlockList(user);
            callback?.Invoke(response.IsSuccess, response.StatusMessage, user.playerId);
        });

    /// <summary>
    /// Unlike BlockUser, this takes the id of the player who blocks from the caller.
    /// </summary>
    public void UnblockUser(string gameId, string playerId, string blockedUserId, Action<bool, string, string>? callback) =>
        Answer(SDK.Social.UnBlockUser(gameId, playerId, blockedUserId), response =>
        {
            if (response.IsSuccess)
                RemoveFromBlockList(blockedUserId);
            callback?.Invoke(response.IsSuccess, response.StatusMessage, blockedUserId);
        });

    public void GetBlockedList(string gameId, string playerId, int count, int pageNum, Action<VLAPIResponse<List<VLUser>>>? callback) =>
        Answer(SDK.Social.GetBlockedList(gameId, playerId, count, pageNum), response =>
        {
            // The page that arrives replaces the whole list: after a call with count 20 and page
            // 2, only the entries of that page are in it. A failure leaves the old list in place.
            if (response.IsSuccess)
                BlockedList = response.Response;
            callback?.Invoke(response);
        });

    public void SuggestFriends(string gameId, string playerId, Action<VLAPIResponse<List<VLPlayerDescriptions>>>? callback) =>
        Answer(SDK.Social.SuggestFriends(gameId, playerId), callback);

    public void AcknowledgeSuggestionsRequest(string gameId, string playerId, IEnumerable<string> userIds, Action<VLAPIResponse<bool>>? callback) =>
        Answer(SDK.Social.AcknowledgeSuggestionsRequest(gameId, playerId, userIds), callback);

    public void RemoveSuggestions(string gameId, string playerId, IReadOnlyCollection<string> userIds, Action<VLAPIResponse<bool>>? callback) =>
        Answer(SDK.Social.RemoveSuggestions(gameId, playerId, userIds), callback);

    /// <summary>A new search silences the one before.</summary>
    public void SearchPlayers(string searchTerm, int pageNumber, int recordsPerPage, Action<bool, List<VLPlayerProfile>?>? callback, string gameId = "")
    {
        StopSearch();
        // The answer needs its own reference, since _cts may belong to a newer search by then. If
        // "an" is followed by "ann", the first source is cancelled and its answer dropped, while
        // _cts already holds the second.
        var mine = _cts = new CancellationTokenSource();
        Answer(SDK.Social.SearchPlayers(searchTerm, VLSearchType.DETAILED, pageNumber, recordsPerPage, mine.Token, gameId), response =>
        {
            // Cancelling may come too late to stop the request, or still produce a response, so it
            // is checked again here. The callback of a silenced search is not called.
            if (!mine.IsCancellationRequested)
                callback?.Invoke(response.IsSuccess, response.Response);
        });
    }

    /// <summary>
    /// Does nothing if no search was started. The field is cleared so that the same source isn't
    /// cancelled again.
    /// </summary>
    public void StopSearch()
    {
        _cts?.Cancel();
        _cts = null;
    }

    /// <summary>
    /// Hands back the task itself, so the caller can await it and decides when to cancel.
    /// </summary>
    public Task SyncContacts(bool isNew, IEnumerable<Contact> contacts, CancellationToken cancellation) => SDK.Social.SyncContacts(contacts, isNew, cancellation);

    public void GetClientManagedData(string gameId, string playerId, Action<VLAPIResponse<string>>? callback) =>
        Answer(SDK.Social.GetClientManagedData(gameId, playerId), callback);

    public void UpdateClientManagedData(string gameId, string playerId, string jsonData, Action<VLAPIResponse<bool>>? callback) =>
        Answer(SDK.Social.UpdateClientManagedData(gameId, playerId, jsonData), callback);

    public void DescribePlayers(string gameId, string playerId, int purpose, IEnumerable<string> players,
        Action<VLAPIResponse<Dictionary<string, VLPlayerDescriptions>>>? callback, IReadOnlyDictionary<string, object?>? context = null) =>
        Answer(SDK.Social.DescribePlayers(gameId, playerId, purpose, players, context), callback);

    /// <summary>
    /// The name travels in the text of the report. For "Ana" without a message that is "Name:Ana";
    /// with the message "rude" it is "Name:Ana,Msg:rude".
    /// </summary>
    public void ReportPlayer(string userIdToReport, IEnumerable<ReportReason> reasons, string displayName, string message, Action<VLAPIResponse<bool>>? callback) =>
        Answer(SDK.Social.ReportPlayer(userIdToReport, reasons, message == "" ? $"Name:{displayName}" : $"Name:{displayName},Msg:{message}"), callback);

    // Updates, maintenance and configuration files.

    public Task<VLUpdateInfo?> CheckUpdate(string playerId, string currentVersion) => SDK.StatusService.CheckUpdate(VLConstants.ClientGameId, playerId, currentVersion);
    public Task<List<VLMaintenanceInfo>?> CheckMaintenance(string playerId) => SDK.StatusService.CheckMaintenance(playerId);

    /// <summary>
    /// Nobody waits for the result here; a synchronisation that succeeds is announced by
    /// OnConfigSyncDone.
    /// </summary>
    public void SyncPlatformConfigs(VLConfigService.SyncedFile? callback = null) => SDK.SyncPlatformConfigs(callback).Forget();

    /// <summary>The second callback gets true if the server knows at least one of the files.</summary>
    public void SyncGameConfigs(string directoryRootPath, IReadOnlyDictionary<string, string> versionDictionary, VLConfigService.SyncedFile? callback, Action<bool>? onSyncDone) =>
        Answer(SDK.SyncGameConfigs(directoryRootPath, versionDictionary, callback), onSyncDone);

    // The end of an account.

    public void DeletePlayer(Action<VLAPIResponse<PlayerDeleteResponse>>? callback) => Answer(SDK.playerClient.CreatePlayerDeleteRequest(PlayerId), callback);
    public void GetPlayerDeleteRequest(Action<VLAPIResponse<PlayerDeleteResponse>>? callback) => Answer(SDK.playerClient.GetPlayerDeleteRequest(PlayerId), callback);

    /// <summary>Seconds until the account is gone.</summary>
    public long PlayerDeletionDuration => SDK.Deletion is { expiryTime: > 0 } deletion ? Math.Max(0, deletion.expiryTime - ServerTimestamp) : 0;
    public bool IsPlayerDeleted => SDK.Deletion?.isDeleted ?? false;
    public string PlayerSupportTicketId => SDK.Deletion?.ticketId ?? "";

    /// <summary>
    /// The task is already running when it gets here, so the request is made even if the callback
    /// is null. This returns without waiting for the answer.
    /// </summary>
    static void Answer<T>(Task<T> call, Action<T>? callback) => Deliver(call, callback).Forget();

    static async Task Deliver<T>(Task<T> call, Action<T>? callback)
    {
        // If the task has already finished, await goes straight on and the callback runs before
        // the public method returns. Callers should set up what their callback needs before they
        // make the call.
        var response = await call;
        callback?.Invoke(response);
    }
}
