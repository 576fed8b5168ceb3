using Api;
using Conditions;
using VelMora.Core;

namespace Client;

/// <summary>Fetches the player's missions, advances them and claims their rewards.</summary>
public interface IMissionManager
{
    /// <summary>Called after all missions have been evaluated.</summary>
    Action? OnMissionsEvaluateCompleted { get; set; }

    void Init(IMissionService missionService);

    /// <param name="compileDSL">Whether to compile the missions' expressions now instead of when they are first needed.</param>
    Task<VLAPIResponse<List<IMission>>> FetchMissions(string type, bool compileDSL);

    /// <param name="fetchCached">Whether to return the known missions without asking the server.</param>
    Task<VLAPIResponse<List<IMission>>> FetchMissions(IReadOnlyCollection<string> types, bool compileDSL, bool fetchCached);

    /// <summary>Returns null for a type that has never been fetched.</summary>
    IMissionHandler? GetMissionList(string type);

    /// <summary>Returns all missions: first those that are finished but not yet paid, then unfinished ones, then paid ones.</summary>
    List<IMission> GetSortedMissionList();

    /// <param name="type">If null, missions of any type count.</param>
    bool IsMissionAvailableToClaim(string? type = null);

    void SetServerStats(ObjectValue value);
    void SetClientStat(string key, object value);
    void CompileMissionDSL(string type);
    void EvaluateMissions(string type);

    /// <summary>Advances the missions by the collected statistics. Then clears the statistics, so that they count only once.</summary>
    Task EvaluateAllValidMissions(bool syncMissions);
    Task SyncCompletedMissionsOnServer();
    Task<VLAPIResponse<bool>> UpdateMissions(IReadOnlyCollection<IMission> missions);
    Task<ClaimMissionResponse> ClaimMissions(IReadOnlyCollection<string> missionIds);
    Task<ClaimMissionResponse> ClaimMission(IMission mission);
}
