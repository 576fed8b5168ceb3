/*
 * Declares asynchronous calls that list pre-registrations, fetch one by its id, join one and
 * approve one; joining and approving carry a bool in their VLAPIResponse, the others carry the
 * entries themselves.
 */
using Api;
using Client;

namespace VelMora.Core;

/// <summary>Fetches the backend's pre-registrations for events, and registers players.</summary>
public interface IPreRegistrationService
{
    Task<VLAPIResponse<bool>> JoinPreRegistration(string gameId, string playerId, string preRegistrationId);
    Task<VLAPIResponse<List<PreRegistrationEntry>>> FetchAvailable(string gameId, string playerId);
    Task<VLAPIResponse<PreRegistrationEntry>> FetchPreRegistration(string gameId, string playerId, string preRegistrationId);
    Task<VLAPIResponse<bool>> ApprovePreRegistration(string gameId, string playerId, string preRegistrationId);
}
