using Api;
using Client;

namespace VelMora.Core;

/// <summary>Knows the game events that are on, in the order in which the backend lists them.</summary>
public sealed class GameEventManager : PollRequestSubscriber
{
    const float kPatience = 1;

    static GameEventManager? instance;

    // a replaced event keeps its place
    readonly PlayerOwned<Dictionary<string, OrderedDictionary<string, GameEventEntryDetail>>> mEvents = new(() => []);
    IGameEventService? gameEventService;
    string playerId = "", gameId = "";
    bool allowCaching, isFetching;
    long mFetchedAt;

    GameEventManager() => GameActionManager.SDKActions.OnPlayerLoggedIn += OnPlayerLoggedIn;

    public Action<List<GameEventEntryDetail>?>? OnGameEventsFetch { get; set; }

    Dictionary<string, OrderedDictionary<string, GameEventEntryDetail>> gameEventEntries => mEvents.Value;

    public override bool ShouldCheckAllowStatus => true;
    public override bool IsRequestInProgress => isFetching;
    public override float PollRateInSeconds => 60;

    /// <summary>An event has ended since the list came: only the server knows what follows.</summary>
    public bool IsOld => GetGameEventEntryDetails(gameId)?.Exists(detail => detail.HasEventEnded && detail.eventEntry?.EndTime >= mFetchedAt) == true;

    public static void Init() => instance ??= new GameEventManager();

    public static GameEventManager? GetInstance() => instance;

    public static void InitService(IGameEventService gameEventService, string playerId, bool allowCaching)
    {
        Init();
        (instance!.gameEventService, instance.playerId, instance.allowCaching) = (gameEventService, playerId, allowCaching);
        instance.gameId = VLConstants.ClientGameId;
    }

    public void OnPlayerLoggedIn(string playerId, string playerName, bool didCreate, bool isTester)
    {
        InitService(VLSDKManager.Instance.GetGameEventService(), playerId, true);
        PollRequestManager.GetInstance().Register(this);
        // home opens with its mode card filled
        SendRequest().Forget();
    }

    /// <summary>The events that are on; those that admit only the registered carry the player's status.</summary>
    public async Task<List<GameEventEntryDetail>?> FetchGameEventsAndDetails(bool fetchCached)
    {
        fetchCached = fetchCached && !IsOld;
        var list = await FetchAvailable(fetchCached);
        if (list is { IsSuccess: true, Response: { } events })
        {
            await Task.WhenAll(events
                .Where(detail => detail.eventEntry?.Eligibility?.EventEligibilityType == EventEligibilityType.Preregistration)
                .Select(detail => FetchGameEventDetail(detail.eventEntry!.Id, fetchCached)));
        }
        OnGameEventsFetch?.Invoke(list.IsSuccess ? list.Response : null);
        return GetGameEventEntryDetails(gameId);
    }

    public async Task<VLAPIResponse<List<GameEventEntryDetail>>> FetchAvailable(bool fetchCached)
    {
        if ((isFetching || fetchCached) && GetGameEventEntryDetails(gameId) is { } cached) return new(ErrorCode.Success, "", cached);
        if (gameEventService == null) return new(ErrorCode.UnknownError, ErrorMessages.GENERIC_ERROR_MESSAGE);
        while (isFetching) await Clock.Delay(kPatience);
        isFetching = true;
        try
        {
            var response = await gameEventService.FetchAvailable(gameId, playerId);
            if (response is not { IsSuccess: true, Response: { } events } || !allowCaching) return response;
            mFetchedAt = VLSDKManager.ServerTimestamp;
            SetGameEventEntryDetails(gameId, events);
            return response;
        }
        finally
        {
            isFetching = false;
        }
    }

    public async Task<VLAPIResponse<GameEventEntryDetail>> FetchGameEventDetail(string eventId, bool fetchCached)
    {
        if (fetchCached && GetCachedGameEventEntryDetail(eventId) is { } cached) return new(ErrorCode.Success, "", cached);
        if (gameEventService == null) return new(ErrorCode.UnknownError, ErrorMessages.GENERIC_ERROR_MESSAGE);
        var response = await gameEventService.FetchEventDetails(gameId, playerId, eventId);
        if (response is { IsSuccess: true, Response: { } detail } && allowCaching) SetGameEventEntryDetail(gameId, detail);
        return response;
    }

    /// <summary>Whoever shows the events hears of it when others have begun.</summary>
    public override async Task<bool> SendRequest() =>
        IsOld ? await FetchGameEventsAndDetails(false) != null : (await FetchAvailable(false)).IsSuccess;

    public GameEventEntryDetail? GetCachedGameEventEntryDetail(string eventId) => GetGameEventEntryDetail(gameId, eventId);

    public GameEventEntryDetail? GetEventDetails(string? id) => GetGameEventEntryDetail(VLConstants.ClientGameId, id);

    public GameEventEntryDetail? GetGameEventEntryDetail(string gameId, string? eventId) =>
        string.IsNullOrEmpty(eventId) ? null : gameEventEntries.GetValueOrDefault(gameId)?.GetValueOrDefault(eventId);

    public List<GameEventEntryDetail>? GetGameEventEntryDetails(string gameId) => gameEventEntries.GetValueOrDefault(gameId)?.Values.ToList();

    public List<GameEventEntryDetail>? GetGameEventDetailsForType(int type) =>
        GetGameEventEntryDetails(gameId)?.FindAll(detail => detail.eventEntry?.Type == type);

    /// <summary>An empty answer leaves the events that are known. The list says nothing of the player: how he stands with a run remains.</summary>
    public void SetGameEventEntryDetails(string gameId, List<GameEventEntryDetail> preRegistrations)
    {
        if (!gameEventEntries.TryGetValue(gameId, out var entries)) gameEventEntries[gameId] = entries = [];
        foreach (var detail in preRegistrations)
        {
            if (detail.eventEntry is { } entry && entries.GetValueOrDefault(entry.Id) is { } known && known.eventEntry?.StartTime == entry.StartTime)
                detail.eventEntryStatus = known.eventEntryStatus;
        }
        if (preRegistrations.Count > 0) entries.Clear();
        foreach (var detail in preRegistrations) SetGameEventEntryDetail(gameId, detail);
    }

    public void SetGameEventEntryDetail(string gameId, GameEventEntryDetail gameEventEntryDetail)
    {
        if (gameEventEntryDetail.eventEntry is not { } entry) return;
        if (!gameEventEntries.TryGetValue(gameId, out var entries)) gameEventEntries[gameId] = entries = [];
        entries[entry.Id] = gameEventEntryDetail;
    }

    public void RemoveGameEventEntryDetail(string gameId, string eventId) => gameEventEntries.GetValueOrDefault(gameId)?.Remove(eventId);

    public void RemoveAllGameEventEntryDetails(string gameId) => gameEventEntries.Remove(gameId);
}
