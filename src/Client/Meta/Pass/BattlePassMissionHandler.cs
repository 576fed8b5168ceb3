using VelMora.Core;

namespace Client;

/// <summary>The season's own missions: free and golden ones, for the day and for each stage.</summary>
public sealed class BattlePassMissionHandler
{
    public const string DAILY_FREE = "daily-free", DAILY_GOLDEN = "daily-golden", STAGE_FREE = "stage-free", STAGE_GOLDEN = "stage-golden";

    static readonly string[] missionTypes = [DAILY_FREE, DAILY_GOLDEN, STAGE_FREE, STAGE_GOLDEN];

    IBattlePassStats? battlePassStats;

    /// <summary>The daily ones, then those of the stages.</summary>
    public List<IMission> Missions => [.. missionTypes.SelectMany(type => MissionManager.Instance.GetMissionList(type)?.missions ?? [])];

    /// <summary>What is left of an ended season waits among the daily ones.</summary>
    public static BattlePassMissionType KindOf(IMission mission) =>
        mission.tags.Contains(DAILY_FREE) ? BattlePassMissionType.DAILY : BattlePassMissionType.STAGE;

    public void SetBattlePassStats(IBattlePassStats stats) => battlePassStats = stats;

    /// <summary>All of them; null without an answer.</summary>
    public async Task<List<IMission>?> FetchBattlePassMissions(bool useCache) =>
        (await MissionManager.Instance.FetchMissions(missionTypes, compileDSL: true, fetchCached: useCache)).Response;

    public async Task<List<IMission>?> FetchBattlePassMissions(BattlePassMissionType type, bool useCache) =>
        (await FetchBattlePassMissions(useCache))?.FindAll(mission => KindOf(mission) == type);

    public async Task<List<IMission>?> FetchBattlePassStageMissions(string stageTag, bool useCache) =>
        (await FetchBattlePassMissions(BattlePassMissionType.STAGE, useCache))?.FindAll(mission => mission.tags.Contains(stageTag));

    public Task<ClaimMissionResponse> ClaimBattlePassMissionReward(IMission mission) => MissionManager.Instance.ClaimMission(mission);

    /// <summary>The golden ones are shown to everybody, and paid to who has the golden pass.</summary>
    public bool CanClaimBattlePassMission(IMission mission) =>
        mission is { isCompleted: true, isRewarded: false } && (!mission.IsGolden || battlePassStats is { IsGoldPassUser: true });
}
