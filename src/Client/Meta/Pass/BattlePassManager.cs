using Api;
using Mission = VelMora.Core.Models.Mission;

namespace Client;

/// <summary>Knows the season pass that runs, its missions and its waiting rewards, and has both paid.</summary>
public sealed class BattlePassManager
{
    public const string kDailyTag = "daily-free";

    const string kLevels = "levels";
    static readonly string[] sFreeTypes = ["daily-free", "stage-free"], sAllTypes = ["daily-free", "daily-golden", "stage-free", "stage-golden"];

    readonly BattlePassEscrowHandler escrowHandler = new();

    static VLTournamentClient Tournaments => VLSDKManager.Instance.SDK.gameService.TournamentClient;

    public BattlePass? Current { get; private set; }

    /// <summary>An earlier one of which rewards still wait.</summary>
    public BattlePass? Ended { get; private set; }
    public int BattlePassLevel => Current?.Level ?? 1;
    public bool IsGoldPassUser => Current?.IsGold == true;
    public int RewardsToClaim => Current is { } pass ? escrowHandler.CountFor(pass.Id) : 0;
    public int MissionsToClaim => Missions.Count(CanClaimBattlePassMission);

    /// <summary>The daily ones, then those of the stages.</summary>
    public List<Mission> Missions => [.. MissionManager.Instance.Missions.OrderBy(mission => Array.IndexOf(sAllTypes, mission.type))];

    /// <summary>Without an answer the pass stays the one that was known.</summary>
    public async Task<BattlePass?> FetchCurrentBattlePass(bool fetchCached)
    {
        if (fetchCached && Current is { HasEnded: false }) return Current;
        var open = await Tournaments.GetAvailableTournaments(VLConstants.ClientGameId, VLSDKManager.PlayerId, TournamentType.Battlepass);
        if (!open.IsSuccess) return Current;
        var passes = open.Response ?? [];
        Ended = await Describe(passes.Find(entry => entry.HasEnded));
        return Current = await Describe(passes.Find(entry => !entry.HasEnded));
    }

    /// <summary>Pass, missions and rewards as they are now; where a mission stands when it is first seen is remembered for the results.</summary>
    public async Task Refresh()
    {
        if (await FetchCurrentBattlePass(false) is null) return;
        // the golden ones are shown to everybody, and paid to who has the golden pass
        await MissionManager.Instance.FetchMissions(sAllTypes);
        await escrowHandler.FetchBattlePassEscrows();
        var game = GameManager.GetInstance();
        foreach (var mission in Missions.Where(mission => !game.UpdateMissionList.ContainsKey(mission.id))) game.UpdateMissionsInfo(mission.id, mission.currentValue);
    }

    public bool CanClaimBattlePassMission(Mission mission) => mission is { isCompleted: true, isRewarded: false } && (IsGoldPassUser || !mission.IsGolden);

    /// <summary>Has every finished mission paid; answers whether there was one.</summary>
    public Task<bool> AutoClaim() => ClaimMissions(Missions.FindAll(CanClaimBattlePassMission));

    public Task<bool> ClaimBattlePassMissionReward(Mission mission) => ClaimMissions([mission]);

    public bool HasBattlePassRewardsToClaim(BattlePass pass) => escrowHandler.HasBattlePassRewardsToClaim(pass.Id);

    public bool CanClaimBattlePassReward(BattlePassRewardDetails details) =>
        escrowHandler.HasBattlePassRewardToClaim(details.BattlePassId, details.Level, details.TierType);

    public async Task<VLAPIResponse<List<Reward>>> ClaimBattlePassLevelRewards(BattlePassRewardDetails details)
    {
        var response = await escrowHandler.ClaimBattlePassReward(details);
        await FetchCurrentBattlePass(false);
        return response;
    }

    public async Task<VLAPIResponse<List<Reward>>> ClaimAllUnclaimedBattlePassRewards(BattlePass pass)
    {
        var response = await escrowHandler.ClaimAllUnclaimedBattlePassRewards(pass.Id);
        await FetchCurrentBattlePass(false);
        return response;
    }

    /// <summary>Points of a mission may have reached a level, whose rewards then wait.</summary>
    async Task<bool> ClaimMissions(List<Mission> missions)
    {
        bool isPaid = await MissionManager.Instance.ClaimMissions(missions);
        if (isPaid) await Refresh();
        return isPaid;
    }

    async Task<BattlePass?> Describe(VLTournamentEntry? season)
    {
        if (season is null) return null;
        var levels = new[] { Current, Ended }.FirstOrDefault(pass => pass?.Id == season.id)?.LevelData
            ?? ConfigFile.Parse<BattlePassLevelData>((await Tournaments.FetchTournamentConfig(season.id, kLevels)).Response?.Data);
        return levels is { Levels.Count: > 0 } ? new BattlePass(season, levels) : null;
    }
}
