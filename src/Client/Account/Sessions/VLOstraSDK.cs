using Api;
using Grpc.Core;
using Grpc.Net.Client;
using VelMora.Core.Services;

namespace Client;

/// <summary>Opens the connection to the backend, and signs in the player who last played on this computer.</summary>
public sealed class VLOstraSDK : VLSDK
{
    const float kSyncedProgress = 0.2f, kFirstRunProgress = 0.7f, kProgressBarTime = 1;

    readonly GrpcChannel clientChannel;
    readonly IVLConfigService configService;
    readonly VLMessageClient messageClient;

    public VLOstraSDK(OnCohortUpdatedDel onCohortUpdated)
        : base(onCohortUpdated)
    {
        clientChannel = ServerChannel.Open(ServerAddress.Current);
        escrowClient = new VLEscrowClient(clientChannel);
        taskClient = new TaskClient(clientChannel);
        statusService = new VLStatusService(clientChannel);
        configService = new VLConfigService(clientChannel);
        gameService = new VLGameService(clientChannel);
        messageClient = new VLMessageClient(clientChannel);
        analyticsClient = new VLAnalyticsClient(clientChannel);
        preRegistrationService = new PreRegistrationService(clientChannel);
        gameEventService = new GameEventService(clientChannel);
        VLAudioClientManager.Init(clientChannel);
        Social = new SocialCalls(this, new VLFriendClient(clientChannel));
        Requests = new RequestCalls(this, new VLRequestClient(clientChannel), messageClient);
    }

    public override SocialCalls Social { get; }
    public override RequestCalls Requests { get; }
    public VLEscrowClient escrowClient { get; }
    public TaskClient taskClient { get; }
    public IVLStatusService statusService { get; }
    public IVLGameService gameService { get; }
    public VLAnalyticsClient analyticsClient { get; }
    public IPreRegistrationService preRegistrationService { get; }
    public IGameEventService gameEventService { get; }
    public IInboxService PlayerInboxService => messageClient;
    public bool IsInitialized => playerClient.IsInitialized;

    public override ChannelBase GetGRPCChannel() => clientChannel;

    /// <summary>Syncs the configuration files and signs in the last player. Succeeds without a profile if nobody has played here yet.</summary>
    /// <param name="onProgress">Gets the progress, from 0 to 1.</param>
    /// <param name="getPlayerDetailsFuncForMigration">Reads what an earlier version of the game kept on this device.</param>
    public async Task<VLAPIResponse<VLPlayerProfile>> Init(
        Action<float>? onProgress, Func<IReadOnlyDictionary<string, object?>?>? getPlayerDetailsFuncForMigration = null)
    {
        Records.MigrateFrom(getPlayerDetailsFuncForMigration);
        if (await GetOfflineRefusal<VLPlayerProfile>() is { } refusal)
            return refusal;
        await SyncPlatformConfigs();
        Safely.Call(onProgress, kSyncedProgress);
        if (!IsPlayerIdCached())
        {
            await UpdateProgress(kFirstRunProgress, onProgress);
            return new VLAPIResponse<VLPlayerProfile>(ErrorCode.Success, message: "");
        }
        var response = await Connect(isForce: false);
        if (response.IsSuccess)
            await UpdateProgress(progress: 1, onProgress);
        return response;
    }

    /// <summary>Reports a progress, gives the progress bar time to show it, and then reports 1.</summary>
    static async Task UpdateProgress(float progress, Action<float>? onProgress)
    {
        Safely.Call(onProgress, progress);
        await Clock.Delay(kProgressBarTime);
        Safely.Call(onProgress, 1f);
    }

    /// <summary>Opens a session for the last player, and fetches profile and record.</summary>
    /// <param name="isForce">True to sign in even if the player is still signed in on another device.</param>
    public async Task<VLAPIResponse<VLPlayerProfile>> Connect(bool isForce)
    {
        if (IsFreshInstall())
            return new VLAPIResponse<VLPlayerProfile>(ErrorCode.InvalidPlayer, ErrorMessages.PLAYER_NOT_REGISTERED);
        var session = await SessionCreate(PlayerId, isForce);
        if (!session.Response.IsSuccess)
            return new VLAPIResponse<VLPlayerProfile>(session.Response.Status, GetErrorMessage(session.Response.Status));
        var player = await Records.GetPlayer(PlayerId);
        if (!player.IsSuccess)
            return player;
        // The response goes to VLClientManagedDataManager, so nobody has to wait for it here.
        Social.GetClientManagedData(VLConstants.ClientGameId, PlayerId).Forget();
        if (player.Response is { } profile)
        {
            Accounts.SetProfile(profile);
            Accounts.OnPlayerLoggedIn(didCreateProfile: false);
        }
        var record = await Records.Fetch(PlayerId, VLConstants.ClientGameId, seed: null, isNew: false, session.DataAsJson);
        return new VLAPIResponse<VLPlayerProfile>(record.Status, GetErrorMessage(record.Status), player.Response, session.Token);
    }

    /// <summary>Always calls back with a success and an empty message, without checking whether the server can be reached.</summary>
    public void StatusPing(Action<bool, string>? callback) => callback?.Invoke(true, "");

    public async Task<SessionReply> SessionCreate(string playerId, bool forceSession)
    {
        var refusal = await GetOfflineRefusal<VLPlayerProfile>();
        var session = refusal is null ? await playerClient.CreateSession(playerId, forceSession) : new SessionReply(refusal);
        // A reply that comes after a change of accounts says nothing about the session of the new player.
        if (playerId != PlayerId)
            return session;
        if (session.Response is { IsSuccess: true, Response: { } profile })
            Accounts.SetProfile(profile);
        Safely.Call(GameActionManager.SDKActions.OnSessionResponse, session.Response, session.Token, forceSession);
        return session;
    }

    public async Task<VLAPIResponse<bool>> SessionValidate(string playerId)
    {
        var response = await playerClient.ValidateSession(playerId);
        Safely.Call(GameActionManager.SDKActions.OnSessionValidated, response.Status);
        return response;
    }

    public override Task SyncPlatformConfigs(VLConfigService.SyncedFile? callback = null, Action<bool>? onSyncDone = null) =>
        OnSyncComplete(configService.SyncPlatformConfigs(PlayerId, callback), VLConfigService.DataVersionMapping, onSyncDone);

    public Task SyncGameConfigs(string directoryRootPath, IReadOnlyDictionary<string, string> versionDictionary,
        VLConfigService.SyncedFile? callback, Action<bool>? onSyncDone) =>
        OnSyncComplete(configService.SyncGameConfigs(PlayerId, directoryRootPath, versionDictionary, callback), versionDictionary, onSyncDone);

    public Task<VLAPIResponse<string>> FetchConfig(string name, string label) => configService.FetchConfig(PlayerId, name, label);

    /// <summary>Called with a sync of configuration files that has just begun. Waits for its end, and reports whether it has succeeded.</summary>
    static async Task OnSyncComplete(Task<bool> sync, IReadOnlyDictionary<string, string> versionDictionary, Action<bool>? onSyncDone)
    {
        var didSync = await sync;
        Safely.Call(onSyncDone, didSync);
        if (didSync)
            Safely.Call(GameActionManager.SDKActions.OnConfigSyncDone, new Dictionary<string, string>(versionDictionary));
    }
}
