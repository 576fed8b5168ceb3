using Api;
using Client;

namespace VelMora.Core;

/// <summary>Fetches and caches the current game events, in the order in which the backend lists them.</summary>
public sealed class GameEventManager : PollRequestSubscriber
{
    const float kFetchCheckInterval = 1;

    static GameEventManager? instance;

    // Events by game id and event id. The events of a game are ordered, and an updated event keeps its position.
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

    /// <summary>True if an event has ended since the list was fetched. Only the server knows which event comes next.</summary>
    public bool IsOutdated => GetGameEventEntryDetails(gameId)?.Exists(detail => detail.HasEventEnded && detail.eventEntry?.EndTime >= mFetchedAt) == true;

    public static void Init() => instance ??= new GameEventManager();

    public static GameEventManager? GetInstance() => instance;

    public static void InitService(IGameEventService gameEventService, string playerId, bool allowCaching)
    {
        Init();
        instance!.gameEventService = gameEventService;
        instance.playerId = playerId;
        instance.allowCaching = allowCaching;
        instance.gameId = VLConstants.ClientGameId;
    }

    public void OnPlayerLoggedIn(string playerId, string playerName, bool didCreate, bool isTester)
    {
        InitService(VLSDKManager.Instance.GetGameEventService(), playerId, allowCaching: true);
        PollRequestManager.GetInstance().Register(this);
        // Fetched at once, so that the home screen can show the event on its mode card.
        SendRequest().Forget();
    }

    /// <summary>
    /// Fetches the current events, and for those that require registration also the player's status. Then calls <see cref="OnGameEventsFetch"/>.
    /// </summary>
    /// <param name="fetchCached">True to use cached events. They are fetched again if one of them has ended.</param>
    public async Task<List<GameEventEntryDetail>?> FetchGameEventsAndDetails(bool fetchCached)
    {
        fetchCached = fetchCached && !IsOutdated;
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
        // While another request runs, cached events are used in any case. If there are none, this call waits, and then sends a request of its own.
        if ((isFetching || fetchCached) && GetGameEventEntryDetails(gameId) is { } cached) return new(ErrorCode.Success, message: "", cached);
        if (gameEventService == null) return new(ErrorCode.UnknownError, ErrorMessages.GENERIC_ERROR_MESSAGE);
        while (isFetching) await Clock.Delay(kFetchCheckInterval);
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
        if (fetchCached && GetCachedGameEventEntryDetail(eventId) is { } cached) return new(ErrorCode.Success, message: "", cached);
        if (gameEventService == null) return new(ErrorCode.UnknownError, ErrorMessages.GENERIC_ERROR_MESSAGE);
        var response = await gameEventService.FetchEventDetails(gameId, playerId, eventId);
        if (response is { IsSuccess: true, Response: { } detail } && allowCaching) SetGameEventEntryDetail(gameId, detail);
        return response;
    }

    /// <summary>Refreshes the events. If one has ended, <see cref="OnGameEventsFetch"/> is called too, so that screens show the next ones.</summary>
    public override async Task<bool> SendRequest()
    {
        if (IsOutdated) return await FetchGameEventsAndDetails(fetchCached: false) != null;
        var response = await FetchAvailable(fetchCached: false);
        return response.IsSuccess;
    }

    public GameEventEntryDetail? GetCachedGameEventEntryDetail(string eventId) => GetGameEventEntryDetail(gameId, eventId);

    public GameEventEntryDetail? GetEventDetails(string? id) => GetGameEventEntryDetail(VLConstants.ClientGameId, id);

    public GameEventEntryDetail? GetGameEventEntryDetail(string gameId, string? eventId) =>
        string.IsNullOrEmpty(eventId) ? null : gameEventEntries.GetValueOrDefault(gameId)?.GetValueOrDefault(eventId);

    public List<GameEventEntryDetail>? GetGameEventEntryDetails(string gameId) => gameEventEntries.GetValueOrDefault(gameId)?.Values.ToList();

    public List<GameEventEntryDetail>? GetGameEventDetailsForType(int type) =>
        GetGameEventEntryDetails(gameId)?.FindAll(detail => detail.eventEntry?.Type == type);

    /// <summary>
    /// Replaces the cached events, unless the new list is empty. The player's registration status isn't in the list. It is copied from cached events
    /// with the same id and start time.
    /// </summary>
    public void SetGameEventEntryDetails(string gameId, List<GameEventEntryDetail> details)
    {
        if (!gameEventEntries.TryGetValue(gameId, out var entries)) gameEventEntries[gameId] = entries = [];
        foreach (var detail in details)
        {
            if (detail.eventEntry is not { } entry) continue;
            var cached = entries.GetValueOrDefault(entry.Id);
            if (cached?.eventEntry?.StartTime == entry.StartTime) detail.eventEntryStatus = cached.eventEntryStatus;
        }
        if (details.Count > 0) entries.Clear();
        foreach (var detail in details) SetGameEventEntryDetail(gameId, detail);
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
