/*
 * Defines how missions are fetched, updated and claimed on the server for one player of one game,
 * with failures reported through the returned response.
 */
using Client;

namespace VelMora.Core;

/// <summary>Calls of the server's mission service.</summary>
public interface IMissionService
{
    Task<VLAPIResponse<List<IMission>>> FetchMissions(string gameId, string playerId, IEnumerable<string> types);
    Task<VLAPIResponse<bool>> UpdateMissions(string gameId, string playerId, IEnumerable<IMission> missions);
    Task<ClaimMissionResponse> ClaimReward(string gameId, string playerId, IEnumerable<string> missionIds);
}
