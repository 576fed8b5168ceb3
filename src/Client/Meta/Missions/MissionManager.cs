using Conditions;
using Tarsel.Analytics;
using Mission = VelMora.Core.Models.Mission;

namespace Client;

/// <summary>Keeps the missions that were fetched, counts towards them what the player does, and has finished ones paid.</summary>
public sealed class MissionManager
{
    static MissionManager? sInstance;

    readonly ObjectEvaluator evaluator = new(new DateTimeUtil(new DefaultTimeProvider(DayOfWeek.Sunday, 0, () => Clock.Utc)));
    readonly MissionStatManager missionStatManager = new();
    List<Mission> mMissions = [];

    MissionManager() => StatListener = new MissionStatListener(this);

    public static MissionManager Instance => sInstance ??= new MissionManager();

    public MissionStatListener StatListener { get; }

    public IReadOnlyList<Mission> Missions => mMissions;
    public bool IsMissionAvailableToClaim => mMissions.Exists(mission => mission is { isCompleted: true, isRewarded: false });

    static MissionClient missionService => VLSDKManager.Instance.MissionService;

    /// <summary>Takes the place of all that were known. The server has counted for itself, and is right.</summary>
    public async Task FetchMissions(IEnumerable<string> types)
    {
        if (await missionService.FetchMissions(VLConstants.ClientGameId, VLSDKManager.PlayerId, types) is not { IsSuccess: true, Response: { } fetched })
            return;
        mMissions = fetched;
    }

    /// <summary>Another player's missions come next.</summary>
    public void ClearMissions() => mMissions = [];

    public void SetServerStats(ObjectValue value) => missionStatManager.SetServerStats(value);
    public void SetClientStat(string key, object value) => missionStatManager.SetClientStat(key, value);

    /// <summary>Every statistic counts once.</summary>
    public Task EvaluateAllValidMissions(bool syncMissions)
    {
        if (missionStatManager.TakeStats() is { } stats)
            foreach (var mission in mMissions) mission.Evaluate(evaluator, stats);
        return syncMissions ? SyncCompletedMissionsOnServer() : Task.CompletedTask;
    }

    /// <summary>What does not get through goes with the next report. What did may differ from what the server saw, so that is asked.</summary>
    public async Task SyncCompletedMissionsOnServer()
    {
        var sent = mMissions.Where(mission => mission.canSync).ToDictionary(mission => mission, mission => mission.currentValue);
        if (sent.Count == 0 || !(await missionService.UpdateMissions(VLConstants.ClientGameId, VLSDKManager.PlayerId, sent.Keys)).IsSuccess) return;
        await FetchMissions(mMissions.Select(mission => mission.type).Distinct().ToList());
    }

    /// <summary>Answers whether any of them was paid.</summary>
    public async Task<bool> ClaimMissions(IReadOnlyList<Mission> missions)
    {
        if (missions.Count == 0) return false;
        await SyncCompletedMissionsOnServer();
        var response = await missionService.ClaimReward(VLConstants.ClientGameId, VLSDKManager.PlayerId, missions.Select(mission => mission.id));
        if (response is not { IsSuccess: true, Response: { Count: > 0 } paid }) return false;
        var tracker = GameAnalyticsEventTracker.Instance;
        foreach (var mission in mMissions.Where(mission => paid.Contains(mission.id)))
        {
            mission.isRewarded = true;
            tracker.LogEventWithBasicParameters("missionClaim", new() { ["missionType"] = mission.type, ["tier"] = mission.tier, ["missionID"] = mission.id });
            tracker.LogTransactionForAction(GameAnalyticsEventTracker.kInGame, mission.type, mission.id, mission.type, mission.rewards);
        }
        return true;
    }
}
