using VelMora.Core;

namespace Client;

/// <summary>The missions of the season pass: daily ones and those of each stage, some of them golden.</summary>
public sealed class BattlePassMissionHandler
{
    public const string DAILY_FREE = "daily-free", DAILY_GOLDEN = "daily-golden", STAGE_FREE = "stage-free", STAGE_GOLDEN = "stage-golden";

    static readonly string[] missionTypes = [DAILY_FREE, DAILY_GOLDEN, STAGE_FREE, STAGE_GOLDEN];

    IBattlePassStats? battlePassStats;

    /// <summary>The daily missions, then those of the stages.</summary>
    public List<IMission> Missions => [.. missionTypes.SelectMany(type => MissionManager.Instance.GetMissionList(type)?.missions ?? [])];

    /// <summary>
    /// Whether a mission is daily or belongs to a stage. Golden daily missions have the same tag as the free ones. Unclaimed missions of earlier days
    /// and seasons count as daily.
    /// </summary>
    public static BattlePassMissionType KindOf(IMission mission) =>
        mission.tags.Contains(DAILY_FREE) ? BattlePassMissionType.DAILY : BattlePassMissionType.STAGE;

    public void SetBattlePassStats(IBattlePassStats stats) => battlePassStats = stats;

    /// <summary>Returns all missions, or null if the server doesn't respond.</summary>
    public async Task<List<IMission>?> FetchBattlePassMissions(bool useCache) =>
        (await MissionManager.Instance.FetchMissions(missionTypes, compileDSL: true, fetchCached: useCache)).Response;

    public async Task<List<IMission>?> FetchBattlePassMissions(BattlePassMissionType type, bool useCache) =>
        (await FetchBattlePassMissions(useCache))?.FindAll(mission => KindOf(mission) == type);

    public async Task<List<IMission>?> FetchBattlePassStageMissions(string stageTag, bool useCache) =>
        (await FetchBattlePassMissions(BattlePassMissionType.STAGE, useCache))?.FindAll(mission => mission.tags.Contains(stageTag));

    public Task<ClaimMissionResponse> ClaimBattlePassMissionReward(IMission mission) => MissionManager.Instance.ClaimMission(mission);

    /// <summary>Whether the reward of the mission can be claimed now. Golden missions require the golden pass.</summary>
    public bool CanClaimBattlePassMission(IMission mission) =>
        mission is { isCompleted: true, isRewarded: false } && (!mission.IsGolden || battlePassStats is { IsGoldPassUser: true });
}
