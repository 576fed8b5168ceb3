using Api;
using Client;

namespace VelMora.Core;

/// <summary>Knows the lists on which players sign up for events, and signs this one up.</summary>
public sealed class PreRegistrationManager
{
    const float kPatience = 1;

    static PreRegistrationManager? instance;

    // a replaced list keeps its place
    readonly PlayerOwned<Dictionary<string, OrderedDictionary<string, PreRegistrationEntry>>> mLists = new(() => []);
    readonly string gameId = VLConstants.ClientGameId;
    bool isFetching;

    /// <summary>The list and its event.</summary>
    public Action<string, string>? OnPreRegistrationApproved { get; set; }

    Dictionary<string, OrderedDictionary<string, PreRegistrationEntry>> preRegistrations => mLists.Value;
    static string playerId => VLSDKManager.PlayerId;
    static IPreRegistrationService Service => VLSDKManager.Instance.GetPreRegistrationService();

    public static void Init() => instance ??= new PreRegistrationManager();

    public static PreRegistrationManager? GetInstance() => instance;

    public async Task<VLAPIResponse<List<PreRegistrationEntry>>> FetchAvailable(bool fetchCached)
    {
        if ((isFetching || fetchCached) && GetPregistrations(gameId) is { } known) return new(ErrorCode.Success, "", known);
        while (isFetching) await Clock.Delay(kPatience);
        isFetching = true;
        try
        {
            var response = await Service.FetchAvailable(gameId, playerId);
            if (response is { IsSuccess: true, Response: { } lists }) SetPreRegistrations(gameId, lists);
            return response;
        }
        finally
        {
            isFetching = false;
        }
    }

    public async Task<VLAPIResponse<PreRegistrationEntry>> FetchPreRegistration(string preRegistrationId, bool forceRefresh)
    {
        if (!forceRefresh && GetPreRegistrationEntry(gameId, preRegistrationId) is { } known)
            return new(ErrorCode.Success, "", known);
        var response = await Service.FetchPreRegistration(gameId, playerId, preRegistrationId);
        if (response is { IsSuccess: true, Response: { } list }) SetPreRegistration(gameId, list);
        return response;
    }

    /// <summary>Signs the player up and answers how he stands after that.</summary>
    public async Task<PlayerPreRegistrationStatus> JoinPreRegistration(string preRegistrationId)
    {
        if (!(await Service.JoinPreRegistration(gameId, playerId, preRegistrationId)).IsSuccess) return PlayerPreRegistrationStatus.PlayerPreregisterNoStatus;
        return (await FetchPreRegistration(preRegistrationId, true)).Response?.PlayerStatus ?? PlayerPreRegistrationStatus.PlayerPreregisterNoStatus;
    }

    /// <summary>For a player who has fulfilled all that the event asks for beforehand.</summary>
    public async Task<bool> ApprovePreRegistration(string preRegistrationId, string eventId)
    {
        var response = await Service.ApprovePreRegistration(gameId, playerId, preRegistrationId);
        if (!response.IsSuccess || eventId == "") return response.IsSuccess;
        if (GameEventManager.GetInstance() is { } events) await events.FetchGameEventDetail(eventId, false);
        OnPreRegistrationApproved?.Invoke(preRegistrationId, eventId);
        return true;
    }

    public List<PreRegistrationEntry>? GetPregistrations(string gameId) => preRegistrations.GetValueOrDefault(gameId)?.Values.ToList();

    public void SetPreRegistrations(string gameId, List<PreRegistrationEntry> lists)
    {
        if (!preRegistrations.ContainsKey(gameId)) preRegistrations[gameId] = [];
        foreach (var list in lists) SetPreRegistration(gameId, list);
    }

    public PreRegistrationEntry? GetPreRegistrationEntry(string gameId, string preRegistrationId) =>
        preRegistrations.GetValueOrDefault(gameId)?.GetValueOrDefault(preRegistrationId);

    public void SetPreRegistration(string gameId, PreRegistrationEntry preRegistrationEntry)
    {
        if (!preRegistrations.TryGetValue(gameId, out var known)) preRegistrations[gameId] = known = [];
        known[preRegistrationEntry.Id] = preRegistrationEntry;
    }

    public void RemovePreRegistration(string gameId, string preRegistrationId) => preRegistrations.GetValueOrDefault(gameId)?.Remove(preRegistrationId);

    public void RemoveAllPreRegistrations(string gameId) => preRegistrations.Remove(gameId);
}
