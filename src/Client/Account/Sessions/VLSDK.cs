using Api;
using Grpc.Core;
using Protocol;

namespace Client;

/// <summary>Base class for the backend SDK: holds the signed-in player and the services.</summary>
public abstract class VLSDK
{
    internal const string kStoredProfile = "profile";

    readonly Dictionary<string, GRPCClientBase> serviceClients = [];
    readonly PlayerOwned<VLPlayerProfile?> mProfile = new();
    readonly PlayerOwned<VLPlayerGame?> mRecord = new();
    readonly PlayerOwned<(bool IsAsked, long Time, string Ticket)> mDeletion = new(() => (false, 0, ""));

    protected VLSDK(OnCohortUpdatedDel onCohortUpdated)
    {
        OnCohortUpdated = onCohortUpdated;
        Records = new PlayerRecords(this);
        Accounts = new PlayerAccounts(this);
    }

    public OnCohortUpdatedDel OnCohortUpdated { get; }
    public PlayerRecords Records { get; }
    public PlayerAccounts Accounts { get; }
    public abstract SocialCalls Social { get; }
    public abstract RequestCalls Requests { get; }
    public VLPlayerProfile? CurrPlayerProfile { get => mProfile.Value; set => mProfile.Value = value; }
    public VLPlayerGame? CurrPlayerGame { get => mRecord.Value; set => mRecord.Value = value; }

    /// <summary>True if the server has reported at a sign-in that the account is going to be deleted. Cancelling the deletion doesn't reset it.</summary>
    public bool IsDeleted { get => mDeletion.Value.IsAsked; set => mDeletion.Value = mDeletion.Value with { IsAsked = value }; }

    /// <summary>Time of the deletion that was reported at a sign-in, in seconds since 1970; 0 if none was. Cancelling the deletion doesn't reset it.</summary>
    public long DeletionTime { get => mDeletion.Value.Time; set => mDeletion.Value = mDeletion.Value with { Time = value }; }
    public string SupportTicketId { get => mDeletion.Value.Ticket; set => mDeletion.Value = mDeletion.Value with { Ticket = value }; }

    public VLPlayerClient playerClient => GetService(ServiceIds.PlayerId) as VLPlayerClient ?? NoPlayerClient;
    public IPlayerDeleteService PlayerDeleteService => playerClient;
    static VLPlayerClient NoPlayerClient { get; } = new();

    /// <summary>
    /// Id of the signed-in player. Until the profile is loaded, that of the player who last played on this computer; empty if nobody has played here yet.
    /// </summary>
    public string PlayerId => CurrPlayerProfile?.playerId ?? Stored("id");
    public string PlayerName => CurrPlayerProfile?.displayName ?? Stored("name");
    public bool IsTester => CurrPlayerProfile?.IsTestUser ?? false;
    public string PushToken { get; set; } = "";
    public bool IsSessionValid => VLSessionManager.GetInstance().IsSessionValid;

    /// <summary>Whether a player is signed in or has played here before.</summary>
    public bool IsPlayerIdCached() => CurrPlayerGame is not null || PlayerId != "";
    public bool IsFreshInstall() => !IsPlayerIdCached();

    /// <summary>Details of the player who last played on this computer, from the local store; null if nobody has played here yet.</summary>
    public static Dictionary<string, object?>? GetCachedPlayerDetails() => Json.ReadObject(LocalStorage.Instance.GetStringOrDefault(kStoredProfile));

    public abstract ChannelBase GetGRPCChannel();
    public abstract Task SyncPlatformConfigs(VLConfigService.SyncedFile? callback = null, Action<bool>? onSyncDone = null);

    public void RegisterService<T>(T service) where T : GRPCClientBase, ISDKService
    {
        service.InitChannel(GetGRPCChannel(), Records.OnUpdatedPlayerGame);
        serviceClients[service.ClientId] = service;
    }

    public void RegisterPlayerService<T>(T service) where T : GRPCClientBase, IPlayerService
    {
        service.Init(playerClient, Records.OnUpdatedPlayerGame);
        serviceClients[service.ClientId] = service;
    }

    public GRPCClientBase? GetService(string id) => serviceClients.GetValueOrDefault(id);

    /// <summary>Calls back with whether the server can be reached.</summary>
    public void CheckStatus(Action<bool>? callback) => VLSDKManager.Answer(ServerContact.Check(), callback);

    /// <summary>Calls back with whether the session is valid. Opens a new one if it isn't.</summary>
    public void CheckSession(Action<bool>? callback)
    {
        var isValid = IsSessionValid;
        callback?.Invoke(isValid);
        if (!isValid)
            VLSessionManager.GetInstance().CreateSession();
    }

    /// <summary>Returns null if a call can be made, or else the error response. If the session is invalid, also starts to open a new one.</summary>
    public async Task<VLAPIResponse<T>?> GetRefusal<T>(ErrorCode withoutSession = ErrorCode.PlayerValidatesessionInvalidToken, string? message = null)
    {
        if (await GetOfflineRefusal<T>() is { } refusal)
            return refusal;
        if (IsSessionValid)
            return null;
        // Opens a new session, so that a later call can succeed.
        CheckSession(callback: null);
        return new VLAPIResponse<T>(withoutSession, message ?? ErrorMessages.SESSION_INVALID);
    }

    public async Task<VLAPIResponse<T>?> GetOfflineRefusal<T>() =>
        await ServerContact.Check() ? null : new VLAPIResponse<T>(ErrorCode.ServiceUnavailable, GetErrorMessage(ErrorCode.ServiceUnavailable));

    /// <summary>Message about an error for the player; empty for a success.</summary>
    public string GetErrorMessage(ErrorCode errorCode) => errorCode switch
    {
        ErrorCode.Success => "",
        ErrorCode.InvalidPlayer => ErrorMessages.INVALID_PLAYER,
        ErrorCode.ServiceUnavailable when ServerTrust.Refusal is { } refusal => refusal,
        ErrorCode.ServiceUnavailable when !ServerContact.IsThere => GetNoContactMessage(),
        ErrorCode.PlayerRegisterprofileBannedDevice or ErrorCode.PlayerCreatesessionDeviceBanned => ErrorMessages.BANNED_DEVICE,
        ErrorCode.PlayerRegisterprofileSessionMismatch or ErrorCode.PlayerCreatesessionSessionMismatch or
            ErrorCode.PlayerValidatesessionSessionMismatch => ErrorMessages.SESSION_CONFLICT,
        ErrorCode.PlayerRegisterprofileNotRestorable => ErrorMessages.FAILED_TO_REGISTER,
        ErrorCode.PlayerCreatesessionPlayerBanned => ErrorMessages.BANNED_PLAYER,
        ErrorCode.PlayerCreatesessionPlayerCooldown => ErrorMessages.COOLDOWN_PLAYER,
        _ => ErrorMessages.GENERIC_ERROR_MESSAGE,
    };

    static string GetNoContactMessage()
    {
        var server = ServerAddress.Current;
        // Only the address of the game's own server contains a certificate.
        bool isInThisProcess = server.Certificate is not null;
        // Despite its name, NO_INTERNET says that the server doesn't answer. Another server may run on a friend's computer, so the message names the host.
        return isInThisProcess ? ErrorMessages.NO_INTERNET : ScriptLocalization.Format("SERVER_SILENT", server.Host);
    }

    static string Stored(string key) => GetCachedPlayerDetails()?.GetValueOrDefault(key) as string ?? "";
}
