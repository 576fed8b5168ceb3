using Api;
using Conditions;
using VelMora.Core;

namespace Client;

/// <summary>The missions of the player: fetched, counted and paid.</summary>
public interface IMissionManager
{
    /// <summary>Everything that was waiting has been counted.</summary>
    Action? OnMissionsEvaluateCompleted { get; set; }

    void Init(IMissionService missionService);

    /// <param name="compileDSL">Reads their conditions now rather than when they are first needed.</param>
    Task<VLAPIResponse<List<IMission>>> FetchMissions(string type, bool compileDSL);

    /// <param name="fetchCached">Answers with what is known, and asks nobody.</param>
    Task<VLAPIResponse<List<IMission>>> FetchMissions(IReadOnlyCollection<string> types, bool compileDSL, bool fetchCached);

    /// <summary>Null for a type that was never asked for.</summary>
    IMissionHandler? GetMissionList(string type);

    /// <summary>What is waiting to be paid first, and of the rest what was finished.</summary>
    List<IMission> GetSortedMissionList();

    /// <param name="type">Of any, if it is not said.</param>
    bool IsMissionAvailableToClaim(string? type = null);

    void SetServerStats(ObjectValue value);
    void SetClientStat(string key, object value);
    void CompileMissionDSL(string type);
    void EvaluateMissions(string type);

    /// <summary>Every statistic counts once.</summary>
    Task EvaluateAllValidMissions(bool syncMissions);
    Task SyncCompletedMissionsOnServer();
    Task<VLAPIResponse<bool>> UpdateMissions(IReadOnlyCollection<IMission> missions);
    Task<ClaimMissionResponse> ClaimMissions(IReadOnlyCollection<string> missionIds);
    Task<ClaimMissionResponse> ClaimMission(IMission mission);
}
