/*
 * Maps the calls of PreRegistrationManager to gRPC requests, and passes Send a function that picks
 * the needed part of the reply. It stores no results; caching is left to the manager.
 */
using Api;
using Client;
using Grpc.Core;

namespace VelMora.Core;

/// <summary>Client of the backend's pre-registration service.</summary>
public sealed class PreRegistrationService(ChannelBase channel) : GRPCClientBase, IPreRegistrationService
{
    readonly PreRegistration.PreRegistrationClient _client = new(channel);

    public Task<VLAPIResponse<bool>> JoinPreRegistration(string gameId, string playerId, string preRegistrationId) =>
        Send(_client.PreRegisterAsync,
            new PreRegisterRequest { GameId = gameId, PlayerId = playerId, PreRegistrationId = preRegistrationId }, reply => IsDone(reply.Status));

    /// <summary>
    /// The entries are copied from the reply to a list in the server's order, in which the manager
    /// adds new ones to its cache.
    /// </summary>
    public Task<VLAPIResponse<List<PreRegistrationEntry>>> FetchAvailable(string gameId, string playerId) =>
        Send(_client.FetchAvailableAsync, new FetchAvailablePreRegistrationRequest { GameId = gameId, PlayerId = playerId },
            reply => reply.PreRegistrations.ToList());

    /// <summary>
    /// If the reply has no entry, the selected value is null, and the manager then leaves its cache
    /// as it is.
    /// </summary>
    public Task<VLAPIResponse<PreRegistrationEntry>> FetchPreRegistration(string gameId, string playerId, string preRegistrationId) =>
        Send(_client.FetchAsync,
            new FetchPreRegistrationRequest { GameId = gameId, PlayerId = playerId, PreRegistrationId = preRegistrationId }, reply => reply.PreRegistration);

    /// <summary>
    /// The request names no event, so the manager fetches the event's details separately after a
    /// successful call.
    /// </summary>
    public Task<VLAPIResponse<bool>> ApprovePreRegistration(string gameId, string playerId, string preRegistrationId) =>
        Send(_client.ApprovePreRegistrationAsync,
            new ApprovePreRegistrationRequest { GameId = gameId, PlayerId = playerId, PreRegistrationId = preRegistrationId }, reply => IsDone(reply.Status));
}
