using Api;
using Conditions;
using Tarsel.Analytics;
using VelMora.Core;

namespace Client;

/// <summary>Keeps the missions that were fetched, advances them by what the player does, and claims the rewards of finished ones.</summary>
public sealed class MissionManager : IMissionManager, IDisposable
{
    public const string DAILY_MISSION_TYPE = "daily", WEEKLY_MISSION_TYPE = "weekly";

    static readonly PlayerOwned<MissionManager> sInstance = new(() => new MissionManager());

    readonly ObjectEvaluator evaluator = new(new DateTimeUtil(new DefaultTimeProvider(DayOfWeek.Sunday, startOfDayOffsetInSecs: 0, () => Clock.Utc)));
    readonly IMissionStatsManager missionStatManager = new MissionStatManager();
    readonly Dictionary<string, IMissionHandler> missionHandlers = [];
    readonly string[] missionTypes = [DAILY_MISSION_TYPE, WEEKLY_MISSION_TYPE];

    IMissionService? missionService;

    MissionManager() => StatListener = new MissionStatListener(this);

    public static MissionManager Instance => sInstance.Value;

    /// <summary>Raised with the type of missions that have expired, after the client has tried to fetch the new ones.</summary>
    public event Action<string>? OnMissionsExpired;

    public Action? OnMissionsEvaluateCompleted { get; set; }
    public MissionStatListener StatListener { get; }

    /// <summary>All known missions, grouped by type.</summary>
    public IReadOnlyList<IMission> Missions => [.. missionHandlers.Values.SelectMany(handler => handler.missions)];

    /// <summary>
    /// Fetches the missions of the types "daily" and "weekly", of which the server has none at present. All current missions belong to the season pass, and
    /// <see cref="BattlePassMissionHandler"/> fetches them.
    /// </summary>
    public void Init(IMissionService missionService)
    {
        this.missionService = missionService;
        FetchMissions(missionTypes, compileDSL: true, fetchCached: false).Forget();
    }

    public void Dispose() => StatListener.Dispose();

    public Task<VLAPIResponse<List<IMission>>> FetchMissions(string type, bool compileDSL) => FetchMissions([type], compileDSL, fetchCached: false);

    /// <summary>Fetches missions, and replaces the known ones of these types. Their progress is replaced, too, since the server also counts it.</summary>
    public async Task<VLAPIResponse<List<IMission>>> FetchMissions(IReadOnlyCollection<string> types, bool compileDSL, bool fetchCached)
    {
        if (fetchCached) return new(ErrorCode.Success, message: "", [.. types.SelectMany(type => GetMissionList(type)?.missions ?? [])]);
        if (missionService is null) return new(ErrorCode.UnknownError, ErrorMessages.GENERIC_ERROR_MESSAGE);
        var response = await missionService.FetchMissions(VLConstants.ClientGameId, VLSDKManager.PlayerId, types);
        if (response is not { IsSuccess: true, Response: { } fetched }) return response;
        foreach (string type in types)
        {
            GetMissionHandler(type).SetMissions(fetched.Where(mission => mission.type == type));
            if (compileDSL) CompileMissionDSL(type);
        }
        return response;
    }

    public IMissionHandler? GetMissionList(string type) => missionHandlers.GetValueOrDefault(type);

    public List<IMission> GetSortedMissionList() =>
        [.. Missions.OrderBy(mission => mission.isRewarded).ThenByDescending(mission => mission.completionPercent)];

    public bool IsMissionAvailableToClaim(string? type = null) =>
        missionHandlers.Values.Any(handler => (type is null || handler.type == type) && handler.missionsToClaim.Any());

    public void SetServerStats(ObjectValue value) => missionStatManager.SetServerStats(value);
    public void SetClientStat(string key, object value) => missionStatManager.SetClientStat(key, value);

    /// <summary>Replaces all client statistics that were set since the missions were last evaluated.</summary>
    public void SetClientStats(Dictionary<string, object> stats) => missionStatManager.SetClientStats(stats);

    public void CompileMissionDSL(string type)
    {
        foreach (var mission in GetMissionList(type)?.missionsInProgress ?? []) mission.CompileDSL();
    }

    public void EvaluateMissions(string type)
    {
        if (missionStatManager.StatObject.stats is not { } stats) return;
        foreach (var mission in GetMissionList(type)?.missionsInProgress ?? []) mission.Evaluate(evaluator, stats);
    }

    public Task EvaluateAllValidMissions(bool syncMissions)
    {
        foreach (string type in missionHandlers.Keys) EvaluateMissions(type);
        missionStatManager.OnMissionsEvalDone();
        OnMissionsEvaluateCompleted?.Invoke();
        return syncMissions ? SyncCompletedMissionsOnServer() : Task.CompletedTask;
    }

    /// <summary>Sends new progress, if there is any, and then fetches the missions, since the server may count differently.</summary>
    public async Task SyncCompletedMissionsOnServer()
    {
        var sent = missionHandlers.Values.SelectMany(handler => handler.missionsToBeSynced).ToList();
        if (sent.Count == 0) return;
        var response = await UpdateMissions(sent);
        if (!response.IsSuccess) return;
        // This progress needn't be sent again.
        foreach (var handler in missionHandlers.Values) handler.MarkMissionsSyncStatus(sent.Select(mission => mission.id), value: false);
        // Known missions keep their compiled conditions. Those of new ones are compiled when they are first evaluated.
        await FetchMissions([.. missionHandlers.Keys], compileDSL: false, fetchCached: false);
    }

    public async Task<VLAPIResponse<bool>> UpdateMissions(IReadOnlyCollection<IMission> missions) => missionService is null
        ? new(ErrorCode.UnknownError, ErrorMessages.GENERIC_ERROR_MESSAGE)
        : await missionService.UpdateMissions(VLConstants.ClientGameId, VLSDKManager.PlayerId, missions);

    public Task<ClaimMissionResponse> ClaimMission(IMission mission) => ClaimMissions([mission.id]);

    /// <summary>Sends new progress, then claims the rewards. If the server refuses or doesn't answer, the missions are fetched again.</summary>
    public async Task<ClaimMissionResponse> ClaimMissions(IReadOnlyCollection<string> missionIds)
    {
        await SyncCompletedMissionsOnServer();
        if (missionService is null) return new(new Status { Code = ErrorCode.UnknownError, Message = ErrorMessages.GENERIC_ERROR_MESSAGE }, []);
        // Collected before the claim, since the missions may be replaced while the server responds.
        var wanted = Missions.Where(mission => missionIds.Contains(mission.id)).ToList();
        var response = await missionService.ClaimReward(VLConstants.ClientGameId, VLSDKManager.PlayerId, missionIds);
        if (response.IsPaid) MarkMissionsAsClaimed(response.missionRewards.Keys);
        switch (response.status.Code)
        {
            case ErrorCode.PlayerClaimNoRewardsAvailable:
                await FetchMissions(missionHandlers.Keys, compileDSL: true, fetchCached: false);
                return response;
            case ErrorCode.UnknownError:
                var fetched = await FetchMissions(missionHandlers.Keys, compileDSL: true, fetchCached: false);
                if (!fetched.IsSuccess || !AreRewarded(missionIds)) return response;
                // The rewards were paid, and only the response was lost.
                return new(new Status { Code = ErrorCode.Success }, wanted.ToDictionary(mission => mission.id, mission => mission.rewards.ToList()));
            default:
                return response;
        }
    }

    /// <summary>Whether the rewards of all these missions were paid. False if one of the missions has expired, since it is no longer listed.</summary>
    bool AreRewarded(IReadOnlyCollection<string> missionIds)
    {
        var paidIds = Missions.Where(mission => mission.isRewarded).Select(mission => mission.id);
        return missionIds.All(paidIds.Contains);
    }

    void MarkMissionsAsClaimed(IReadOnlyCollection<string> missionIds)
    {
        foreach (var handler in missionHandlers.Values) handler.MarkMissionsAsRewarded(missionIds);
        foreach (var mission in Missions.Where(mission => missionIds.Contains(mission.id)))
        {
            LogMissionClaim(mission);
            LogMissionTransaction(mission);
        }
    }

    IMissionHandler GetMissionHandler(string type) => GetMissionList(type) ?? AddMissionHandler(type);

    IMissionHandler AddMissionHandler(string type)
    {
        var handler = new MissionHandler(type, expired => OnMissionExpired(expired).Forget());
        missionHandlers[type] = handler;
        return handler;
    }

    async Task OnMissionExpired(IMissionHandler handler)
    {
        await FetchMissions(handler.type, compileDSL: true);
        OnMissionsExpired?.Invoke(handler.type);
    }

    static void LogMissionClaim(IMission mission) => GameAnalyticsEventTracker.Instance.LogEventWithBasicParameters("missionClaim",
        new() { ["missionType"] = mission.type, ["tier"] = mission.tier, ["missionID"] = mission.id });

    static void LogMissionTransaction(IMission mission) => GameAnalyticsEventTracker.Instance.LogTransactionForAction(
        GameAnalyticsEventTracker.kInGame, transactionName: mission.type, action: mission.id, actionType: mission.type, mission.rewards);
}
