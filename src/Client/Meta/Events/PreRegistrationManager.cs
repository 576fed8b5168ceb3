using Api;
using Client;

namespace VelMora.Core;

/// <summary>Fetches and caches the pre-registrations for events, and registers the player.</summary>
public sealed class PreRegistrationManager
{
    const float kFetchCheckInterval = 1;

    static PreRegistrationManager? instance;

    // Pre-registrations by the id of the game and their own id. Those of a game are ordered, and an updated one keeps its position.
    readonly PlayerOwned<Dictionary<string, OrderedDictionary<string, PreRegistrationEntry>>> mPreRegistrations = new(() => []);
    readonly string gameId = VLConstants.ClientGameId;
    bool isFetching;

    /// <summary>Called with the ids of the pre-registration and its event when the player has been approved.</summary>
    public Action<string, string>? OnPreRegistrationApproved { get; set; }

    Dictionary<string, OrderedDictionary<string, PreRegistrationEntry>> preRegistrations => mPreRegistrations.Value;
    static string playerId => VLSDKManager.PlayerId;
    static IPreRegistrationService Service => VLSDKManager.Instance.GetPreRegistrationService();

    public static void Init() => instance ??= new PreRegistrationManager();

    public static PreRegistrationManager? GetInstance() => instance;

    /// <summary>Fetches the pre-registrations. Cached ones are returned instead if the caller accepts them, or while another fetch is running.</summary>
    public async Task<VLAPIResponse<List<PreRegistrationEntry>>> FetchAvailable(bool fetchCached)
    {
        if ((isFetching || fetchCached) && GetPregistrations(gameId) is { } cached) return new(ErrorCode.Success, message: "", cached);
        while (isFetching) await Clock.Delay(kFetchCheckInterval);
        isFetching = true;
        try
        {
            var response = await Service.FetchAvailable(gameId, playerId);
            if (response is { IsSuccess: true, Response: { } entries }) SetPreRegistrations(gameId, entries);
            return response;
        }
        finally
        {
            isFetching = false;
        }
    }

    public async Task<VLAPIResponse<PreRegistrationEntry>> FetchPreRegistration(string preRegistrationId, bool forceRefresh)
    {
        if (!forceRefresh && GetPreRegistrationEntry(gameId, preRegistrationId) is { } cached)
            return new(ErrorCode.Success, message: "", cached);
        var response = await Service.FetchPreRegistration(gameId, playerId, preRegistrationId);
        if (response is { IsSuccess: true, Response: { } entry }) SetPreRegistration(gameId, entry);
        return response;
    }

    /// <summary>Registers the player. Returns their new status, or PlayerPreregisterNoStatus after an error.</summary>
    public async Task<PlayerPreRegistrationStatus> JoinPreRegistration(string preRegistrationId)
    {
        var joined = await Service.JoinPreRegistration(gameId, playerId, preRegistrationId);
        if (!joined.IsSuccess) return PlayerPreRegistrationStatus.PlayerPreregisterNoStatus;
        var updated = await FetchPreRegistration(preRegistrationId, forceRefresh: true);
        return updated.Response?.PlayerStatus ?? PlayerPreRegistrationStatus.PlayerPreregisterNoStatus;
    }

    /// <summary>
    /// Requests early access to an event. The server grants it only to players who have completed the event's checklist. Returns whether it was granted.
    /// </summary>
    public async Task<bool> ApprovePreRegistration(string preRegistrationId, string eventId)
    {
        var response = await Service.ApprovePreRegistration(gameId, playerId, preRegistrationId);
        if (!response.IsSuccess) return false;
        // Without an event, there is nothing to fetch or report.
        if (eventId == "") return true;
        if (GameEventManager.GetInstance() is { } events) await events.FetchGameEventDetail(eventId, fetchCached: false);
        OnPreRegistrationApproved?.Invoke(preRegistrationId, eventId);
        return true;
    }

    public List<PreRegistrationEntry>? GetPregistrations(string gameId) => preRegistrations.GetValueOrDefault(gameId)?.Values.ToList();

    public void SetPreRegistrations(string gameId, List<PreRegistrationEntry> entries)
    {
        // An empty list is cached, too.
        if (!preRegistrations.ContainsKey(gameId)) preRegistrations[gameId] = [];
        foreach (var entry in entries) SetPreRegistration(gameId, entry);
    }

    public PreRegistrationEntry? GetPreRegistrationEntry(string gameId, string preRegistrationId) =>
        preRegistrations.GetValueOrDefault(gameId)?.GetValueOrDefault(preRegistrationId);

    public void SetPreRegistration(string gameId, PreRegistrationEntry preRegistrationEntry)
    {
        if (!preRegistrations.TryGetValue(gameId, out var cached)) preRegistrations[gameId] = cached = [];
        cached[preRegistrationEntry.Id] = preRegistrationEntry;
    }

    public void RemovePreRegistration(string gameId, string preRegistrationId) => preRegistrations.GetValueOrDefault(gameId)?.Remove(preRegistrationId);

    public void RemoveAllPreRegistrations(string gameId) => preRegistrations.Remove(gameId);
}
