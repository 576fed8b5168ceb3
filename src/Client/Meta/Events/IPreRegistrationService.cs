using Api;
using Client;

namespace VelMora.Core;

/// <summary>Signs the player up for events that have not begun.</summary>
public interface IPreRegistrationService
{
    Task<VLAPIResponse<bool>> JoinPreRegistration(string gameId, string playerId, string preRegistrationId);
    Task<VLAPIResponse<List<PreRegistrationEntry>>> FetchAvailable(string gameId, string playerId);
    Task<VLAPIResponse<PreRegistrationEntry>> FetchPreRegistration(string gameId, string playerId, string preRegistrationId);
    Task<VLAPIResponse<bool>> ApprovePreRegistration(string gameId, string playerId, string preRegistrationId);
}
