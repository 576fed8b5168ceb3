using Api;
using Conditions;
using Tarsel.Analytics;
using VelMora.Core;

namespace Client;

/// <summary>Keeps the missions that were fetched, counts towards them what the player does, and has finished ones paid.</summary>
public sealed class MissionManager
{
    static MissionManager? sInstance;

    readonly ObjectEvaluator evaluator = new(new DateTimeUtil(new DefaultTimeProvider(DayOfWeek.Sunday, 0, () => Clock.Utc)));
    readonly MissionStatManager missionStatManager = new();
    readonly Dictionary<string, IMissionHandler> missionHandlers = [];

    MissionManager() => StatListener = new MissionStatListener(this);

    public static MissionManager Instance => sInstance ??= new MissionManager();

    /// <summary>The time of some missions of that type was up, and what comes after them is here.</summary>
    public event Action<string>? OnMissionsExpired;

    public MissionStatListener StatListener { get; }

    /// <summary>Type by type, as they were first asked for.</summary>
    public IReadOnlyList<IMission> Missions => [.. missionHandlers.Values.SelectMany(handler => handler.missions)];
    public bool IsMissionAvailableToClaim => missionHandlers.Values.Any(handler => handler.missionsToClaim.Any());

    static IMissionService missionService => VLSDKManager.Instance.MissionService;

    /// <summary>Takes the place of all that were known of these types. The server has counted for itself, and is right.</summary>
    public async Task FetchMissions(IReadOnlyCollection<string> types)
    {
        if (await missionService.FetchMissions(VLConstants.ClientGameId, VLSDKManager.PlayerId, types) is not { IsSuccess: true, Response: { } fetched })
            return;
        foreach (string type in types) GetMissionHandler(type).SetMissions(fetched.Where(mission => mission.type == type));
    }

    /// <summary>Another player's missions come next.</summary>
    public void ClearMissions()
    {
        foreach (var handler in missionHandlers.Values) handler.ClearMissions();
    }

    /// <summary>What is waiting to be paid first, and of the rest what was finished.</summary>
    public List<IMission> GetSortedMissionList() =>
        [.. Missions.OrderBy(mission => mission.isRewarded).ThenByDescending(mission => mission.completionPercent)];

    public void SetServerStats(ObjectValue value) => missionStatManager.SetServerStats(value);
    public void SetClientStat(string key, object value) => missionStatManager.SetClientStat(key, value);

    /// <summary>Every statistic counts once.</summary>
    public Task EvaluateAllValidMissions(bool syncMissions)
    {
        var stats = missionStatManager.StatObject.stats;
        missionStatManager.OnMissionsEvalDone();
        if (stats != null)
            foreach (var handler in missionHandlers.Values) EvaluateMissions(handler, stats);
        return syncMissions ? SyncCompletedMissionsOnServer() : Task.CompletedTask;
    }

    /// <summary>What does not get through goes with the next report. What did may differ from what the server saw, so that is asked.</summary>
    public async Task SyncCompletedMissionsOnServer()
    {
        var sent = missionHandlers.Values.SelectMany(handler => handler.missionsToBeSynced).ToList();
        if (sent.Count == 0 || !(await missionService.UpdateMissions(VLConstants.ClientGameId, VLSDKManager.PlayerId, sent)).IsSuccess) return;
        foreach (var handler in missionHandlers.Values) handler.MarkMissionsSyncStatus(sent.Select(mission => mission.id), false);
        await FetchMissions([.. missionHandlers.Keys]);
    }

    /// <summary>Answers whether any of them was paid.</summary>
    public async Task<bool> ClaimMissions(IReadOnlyList<IMission> missions)
    {
        if (missions.Count == 0) return false;
        await SyncCompletedMissionsOnServer();
        var response = await missionService.ClaimReward(VLConstants.ClientGameId, VLSDKManager.PlayerId, missions.Select(mission => mission.id));
        if (response.status.Code != ErrorCode.Success || response.missionRewards.Count == 0) return false;
        foreach (var handler in missionHandlers.Values) handler.MarkMissionsAsRewarded(response.missionRewards.Keys);
        foreach (var mission in missions.Where(mission => response.missionRewards.ContainsKey(mission.id)))
        {
            LogMissionClaim(mission);
            LogMissionTransaction(mission);
        }
        return true;
    }

    void EvaluateMissions(IMissionHandler handler, ObjectValue stats)
    {
        foreach (var mission in handler.missionsInProgress) mission.Evaluate(evaluator, stats);
    }

    IMissionHandler GetMissionHandler(string type) => missionHandlers.GetValueOrDefault(type) ?? AddMissionHandler(type);

    IMissionHandler AddMissionHandler(string type) => missionHandlers[type] = new MissionHandler(type, handler => OnMissionExpired(handler).Forget());

    async Task OnMissionExpired(IMissionHandler handler)
    {
        await FetchMissions([handler.type]);
        OnMissionsExpired?.Invoke(handler.type);
    }

    static void LogMissionClaim(IMission mission) => GameAnalyticsEventTracker.Instance.LogEventWithBasicParameters("missionClaim",
        new() { ["missionType"] = mission.type, ["tier"] = mission.tier, ["missionID"] = mission.id });

    static void LogMissionTransaction(IMission mission) => GameAnalyticsEventTracker.Instance.LogTransactionForAction(
        GameAnalyticsEventTracker.kInGame, mission.type, mission.id, mission.type, mission.rewards);
}
