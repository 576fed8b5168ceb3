using Tarsel.Networking;

namespace Client;

/// <summary>Chooses the realtime server to play on: the one that the backend names, or else one from the settings.</summary>
public sealed class QZRegionServerManager
{
    internal const string kGameRegionKey = "gm_rg";
    internal const string kChosenKey = "gm_rg_own";
    const string kUnknownRegion = "I";

    /// <summary>Game mode by which the server is chosen when a player joins a room by its code, since the real mode isn't known.</summary>
    const int kRoomCodeMode = 4;

    /// <summary>Number of letters at the start of a room code that stand for its server.</summary>
    const int kPrefixLength = 2;

    static readonly TimeSpan kPingCheckInterval = TimeSpan.FromSeconds(0.1);

    readonly NetworkPingManager networkPingManager = new(Settings.GameRegions ?? []);
    GameServerInfo? currGameServerDetails;

    QZRegionServerManager()
    {
        if (!LocalStorage.Instance.HasKey(kGameRegionKey)) CurrentGameRegionId = GetCountryCodeForISOCode(Settings.DefaultCountryCode);
        FindBestRegion().Forget();
    }

    public static QZRegionServerManager? Instance { get; private set; }

    static GameSettingsConfig Settings => GameSettingsManager.ConfigDetails;

    public int CurrentGameRegionId
    {
        get => LocalStorage.Instance.GetIntOrDefault(kGameRegionKey);
        set => LocalStorage.Instance.SetInt(kGameRegionKey, value);
    }

    /// <summary>True if the player has chosen the region. The game then doesn't look for a faster one.</summary>
    public bool IsRegionChosen
    {
        get => LocalStorage.Instance.GetBoolOrDefault(kChosenKey);
        set => LocalStorage.Instance.SetBool(kChosenKey, value);
    }

    public GameRegionConfig? CurrentGameRegionConfigDetails => Settings.GetGameRegionForId(CurrentGameRegionId);
    public string CurrentGameRegionName => GetCountryNameForRegion(CurrentGameRegionId);
    public string CurrentGameRegionAbbreviation => CurrentGameRegionConfigDetails?.DisplayNameAbbr ?? kUnknownRegion;
    public string CurrentGameCountryISOCode => CurrentGameRegionConfigDetails?.CountryCode ?? Settings.DefaultCountryCode;
    public string? Host => currGameServerDetails?.hostName;
    public string? Zone => currGameServerDetails?.zone;

    public static void Init() => Instance ??= new QZRegionServerManager();

    public void ChooseRegion(int id)
    {
        CurrentGameRegionId = id;
        IsRegionChosen = true;
    }

    public string GetCountryNameForRegion(int id) => Settings.GetGameRegionForId(id)?.DisplayName ?? "";

    /// <summary>Id of the region with that country; -1 if there is none.</summary>
    public int GetCountryCodeForISOCode(string isoCode) => Settings.GetGameRegionForISOCode(isoCode)?.Id ?? -1;

    /// <summary>Chooses the server for the next match. Returns true if it is another server than before. The old connection must then be closed.</summary>
    public Task<bool> ShouldSwitchServer(int gameMode, string? eventId) => ShouldSwitchServer(CurrentGameCountryISOCode, eventId, gameMode);
    public Task<bool> ShouldSwitchServer(string region, string? eventId, int mode) => ChooseServer(region, mode, roomCode: null, eventId);
    public Task<bool> ShouldSwitchServerWithRoomCode(string gameCode) => ChooseServer(region: null, kRoomCodeMode, gameCode, eventId: null);

    public async Task PingAvailableRegions()
    {
        networkPingManager.PingAvailableRegions();
        while (!networkPingManager.Done) await Task.Delay(kPingCheckInterval);
    }

    public int GetPingRate(string serverCode) => PingRateOf(region => region.RegionServerCode == serverCode);
    public int GetPingRateForCountry(string isoCode) => PingRateOf(region => region.CountryCode == isoCode);

    public void SetGameServerDetails(GameServerInfo info) => currGameServerDetails = info;
    public void SetGameServerDetails(GameServerDetails details) => SetGameServerDetails(new GameServerInfo(details.Host, details.Zone));

    /// <summary>Returns the server that the first letters of a room's code stand for, or else one of the player's region.</summary>
    public GameServerDetails? GetGameServerDetailsForRoomCode(string gameCode)
    {
        string prefix = gameCode[..Math.Min(kPrefixLength, gameCode.Length)];
        return CurrentGameRegionConfigDetails?.GetGameServerWithPrefix(prefix)
            ?? Settings.GetGameServerWithPrefix(prefix)
            ?? CurrentGameRegionConfigDetails?.ServerOptions?.FirstOrDefault()
            ?? CurrentGameRegionConfigDetails?.GetHost(kRoomCodeMode);
    }

    /// <summary>Chooses the server that the backend names, or else one from the settings. Returns true if it is another server than before.</summary>
    async Task<bool> ChooseServer(string? region, int mode, string? roomCode, string? eventId)
    {
        if (VLSDKManager.Instance.GameServerService is { } service)
        {
            var request = new GameServerRequestArgs(VLSDKManager.PlayerId, VLConstants.ClientGameId,
                region ?? "", mode, roomCode ?? "", Host ?? "", eventId ?? "");
            var response = await service.GetGameServerDetails(request);
            // An expired session is renewed, since the room would refuse it too.
            bool isSessionExpired = response.Status == Api.ErrorCode.PlayerValidatesessionInvalidToken;
            if (isSessionExpired && await RenewSession()) response = await service.GetGameServerDetails(request);
            if (response is { IsSuccess: true, Response: { } info }) return SetServer(info);
        }
        GameServerDetails? details = string.IsNullOrEmpty(roomCode)
            ? CurrentGameRegionConfigDetails?.GetHost(mode)
            : GetGameServerDetailsForRoomCode(roomCode);
        return details is not null && SetServer(new GameServerInfo(ServerAddress.ResolveLocalhost(details.Host), details.Zone));
    }

    static Task<bool> RenewSession()
    {
        var renewed = new TaskCompletionSource<bool>();
        VLSessionManager.GetInstance().CreateSession((session, _) => renewed.SetResult(session.IsSuccess));
        return renewed.Task;
    }

    int PingRateOf(Predicate<Region> isMatch) => networkPingManager.GetRegions().FirstOrDefault(region => isMatch(region))?.GetPingRate() ?? 0;

    bool SetServer(GameServerInfo info)
    {
        bool isAnother = info.hostName != Host || info.zone != Zone;
        SetGameServerDetails(info);
        return isAnother;
    }

    async Task FindBestRegion()
    {
        if (IsRegionChosen) return;
        if (Settings.UseCountryRegionForServer && GetCountryRegion() is { } region)
        {
            CurrentGameRegionId = region.RegionId;
            return;
        }
        await PingAvailableRegions();
        if (networkPingManager.BestRegion is { } best) CurrentGameRegionId = best.RegionId;
    }

    /// <summary>The region of the player's country, or else that of the default country; null if neither has one.</summary>
    Region? GetCountryRegion()
    {
        string countryCode = CountryFlagDetailManager.GetInstance().GetCurrentSelectedCountry()?.RegionISO ?? "";
        return networkPingManager.GetRegionForCountryCode(countryCode) ?? networkPingManager.GetRegionForCountryCode(Settings.DefaultCountryCode);
    }
}
