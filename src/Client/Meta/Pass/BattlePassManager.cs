using Api;
using Mission = VelMora.Core.Models.Mission;

namespace Client;

/// <summary>Knows the season pass that runs, and its missions.</summary>
public sealed class BattlePassManager
{
    const string kLevels = "levels";
    static readonly string[] sFreeTypes = ["daily-free", "stage-free"], sAllTypes = ["daily-free", "daily-golden", "stage-free", "stage-golden"];

    public BattlePass? Current { get; private set; }
    public int BattlePassLevel => Current?.Level ?? 1;
    public bool IsGoldPassUser => Current?.IsGold == true;

    /// <summary>The daily ones, then those of the stages.</summary>
    public List<Mission> Missions => [.. MissionManager.Instance.Missions.OrderBy(mission => Array.IndexOf(sAllTypes, mission.type))];

    /// <summary>Without an answer the pass stays the one that was known.</summary>
    public async Task<BattlePass?> FetchCurrentBattlePass(bool fetchCached)
    {
        if (fetchCached && Current is { HasEnded: false }) return Current;
        var service = VLSDKManager.Instance.SDK.gameService;
        var open = await service.GetAvailableTournaments(VLConstants.ClientGameId, VLSDKManager.PlayerId);
        if (!open.IsSuccess) return Current;
        if (open.Response?.Find(entry => entry.type == TournamentType.Battlepass) is not { } season) return Current = null;
        var levels = Current?.Id == season.id ? Current.Levels
            : ConfigFile.Parse<LevelTable>((await service.FetchTournamentConfig(VLConstants.ClientGameId, VLSDKManager.PlayerId, season.id, kLevels)).Response)?.lvls;
        return Current = levels is { Count: > 0 } ? new BattlePass(season, levels) : null;
    }

    /// <summary>Pass and missions as they are now; where a mission stands when it is first seen is remembered for the results.</summary>
    public async Task Refresh()
    {
        if (await FetchCurrentBattlePass(false) is null) return;
        await MissionManager.Instance.FetchMissions(IsGoldPassUser ? sAllTypes : sFreeTypes);
        var game = GameManager.GetInstance();
        foreach (var mission in Missions.Where(mission => !game.UpdateMissionList.ContainsKey(mission.id))) game.UpdateMissionsInfo(mission.id, mission.currentValue);
    }

    /// <summary>Has every finished mission paid; answers whether there was one.</summary>
    public Task<bool> AutoClaim() => MissionManager.Instance.ClaimMissions(Missions.FindAll(mission => mission is { isCompleted: true, isRewarded: false }));

    sealed class LevelTable
    {
        public List<BattlePassLevel> lvls { get; set; } = [];
    }
}
