/*
 * Opens one gRPC channel and builds the clients for configuration, status, friends, messages,
 * escrows and requests on it. Init brings the platform's configuration up to date and then, if a
 * player id is cached, runs Connect, which gets the session, the profile and the record in that
 * order and stops at the first failure. Sessions and finished synchronisations are also announced
 * through GameActionManager.SDKActions, so that code which didn't make the call hears of them.
 */
using Api;
using Grpc.Core;
using Grpc.Net.Client;

namespace Client;

/// <summary>Opens the way to the server and brings back the player who was here last.</summary>
public sealed class VLOstraSDK : VLSDK
{
    readonly GrpcChannel clientChannel;
    readonly VLConfigService configService;

    public VLOstraSDK(Action<List<string>> onCohortUpdated)
        : base(onCohortUpdated)
    {
        clientChannel = ServerChannel.Open(ServerAddress.Current);
        configService = new VLConfigService(clientChannel);
        StatusService = new VLStatusService(clientChannel);
        Social = new SocialCalls(this, new VLFriendClient(clientChannel));
        Messages = new VLMessageClient(clientChannel);
        Escrows = new VLEscrowClient(clientChannel);
        // Comes after Messages is set, because RequestCalls is given that same client.
        Requests = new RequestCalls(this, new VLRequestClient(clientChannel), Messages);
    }

    public override SocialCalls Social { get; }
    public override RequestCalls Requests { get; }
    public VLMessageClient Messages { get; }
    public VLEscrowClient Escrows { get; }
    public VLStatusService StatusService { get; }
    public bool IsInitialized => playerClient.IsInitialized;

    public override ChannelBase GetGRPCChannel() => clientChannel;

    /// <summary>Ends with exactly one response: without a profile if nobody has played here yet. Progress goes from 0 to 1.</summary>
    public async Task<VLAPIResponse<VLPlayerProfile>> Init(Action<float>? onProgress)
    {
        // RefuseOffline gives null when the call may go ahead; anything else is the finished
        // answer.
        if (await RefuseOffline<VLPlayerProfile>() is { } refusal)
            return refusal;
        await SyncPlatformConfigs();
        onProgress?.Invoke(0.2f);
        // Stands as the answer when no player id is cached: a success without a profile.
        var response = new VLAPIResponse<VLPlayerProfile>(ErrorCode.Success, "");
        if (IsPlayerIdCached())
            response = await Connect(false);
        else
            onProgress?.Invoke(0.7f);
        // Progress stays at 0.2 after a failed Connect, since 1 is reported only for a success.
        if (!response.IsSuccess)
            return response;
        onProgress?.Invoke(1);
        await Clock.Delay(1);
        return response;
    }

    /// <summary>Session, profile and record of the player who was here last.</summary>
    public async Task<VLAPIResponse<VLPlayerProfile>> Connect(bool isForce)
    {
        if (!IsPlayerIdCached())
            return new VLAPIResponse<VLPlayerProfile>(ErrorCode.InvalidPlayer, ErrorMessages.PLAYER_NOT_REGISTERED);
        var session = await SessionCreate(PlayerId, isForce);
        if (!session.Response.IsSuccess)
            return new VLAPIResponse<VLPlayerProfile>(session.Response.Status, GetErrorMessage(session.Response.Status));
        var player = await Records.GetPlayer(PlayerId);
        if (!player.IsSuccess)
            return player;
        // Not awaited, so signing in neither waits for this data nor fails with it.
        Social.GetClientManagedData(VLConstants.ClientGameId, PlayerId).Forget();
        // A success may come without a profile; what SessionCreate has set is then left alone.
        if (player.Response is { } profile)
            Accounts.SetProfile(profile);
        Accounts.OnPlayerLoggedIn(false);
        var record = await Records.Fetch(PlayerId, VLConstants.ClientGameId, null, isNew: false, session.DataAsJson);
        // The answer is put together from three calls: the status is the record's, the profile
        // comes from GetPlayer and the token from the session. If the record fails, the whole
        // answer is a failure, though it still carries profile and token.
        return new VLAPIResponse<VLPlayerProfile>(record.Status, GetErrorMessage(record.Status), player.Response, session.Token);
    }

    public async Task<SessionReply> SessionCreate(string playerId, bool forceSession)
    {
        // Being offline is wrapped as a session reply too, so that the event below and the caller
        // get an answer in the same form.
        var session = await RefuseOffline<VLPlayerProfile>() is { } refusal
            ? new SessionReply(refusal)
            : await playerClient.CreateSession(playerId, forceSession);
        if (session.Response is { IsSuccess: true, Response: { } profile })
            Accounts.SetProfile(profile);
        // Raised for failures as well, and after the profile is set, so that handlers can read it.
        GameActionManager.SDKActions.OnSessionResponse?.Invoke(session.Response, session.Token, forceSession);
        return session;
    }

    public async Task<VLAPIResponse<bool>> SessionValidate(string playerId)
    {
        var response = await playerClient.ValidateSession(playerId);
        GameActionManager.SDKActions.OnSessionValidated?.Invoke(response.Status);
        return response;
    }

    public override Task SyncPlatformConfigs(VLConfigService.SyncedFile? callback = null) =>
        Announce(configService.SyncPlatformConfigs(PlayerId, callback), VLConfigService.DataVersionMapping);

    /// <summary>True if the server knows at least one of the files.</summary>
    public Task<bool> SyncGameConfigs(string directoryRootPath, IReadOnlyDictionary<string, string> versions, VLConfigService.SyncedFile? callback) =>
        Announce(configService.SyncGameConfigs(PlayerId, directoryRootPath, versions, callback), versions);

    public Task<VLAPIResponse<string>> FetchConfig(string name, string label) => configService.FetchConfig(PlayerId, name, label);

    /// <summary>
    /// Waits for the synchronisation and tells the listeners only if it returned true. They get a
    /// copy of the versions, made after the wait, so that changes to it don't reach the caller's
    /// dictionary.
    /// </summary>
    static async Task<bool> Announce(Task<bool> sync, IReadOnlyDictionary<string, string> versions)
    {
        var didSync = await sync;
        if (didSync)
            GameActionManager.SDKActions.OnConfigSyncDone?.Invoke(new Dictionary<string, string>(versions));
        return didSync;
    }
}
