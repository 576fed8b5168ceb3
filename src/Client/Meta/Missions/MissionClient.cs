/*
 * Implements the mission calls over gRPC. Each method builds a request and hands it to the
 * inherited Send, together with the client call and a function that turns the reply into the
 * result. Fetching wraps each message in a Mission, updating sends what ToUpdate returns, and
 * claiming also passes on the player's record from the reply.
 */
using Api;
using Client;
using Grpc.Core;
using Mission = VelMora.Core.Models.Mission;

namespace VelMora.Core;

/// <summary>Calls the server's mission service.</summary>
public sealed class MissionClient : RecordKeepingClient, IMissionService
{
    readonly Api.Mission.MissionClient client;

    public MissionClient(ChannelBase channel, Action<VLPlayerGame> onUpdate)
    {
        client = new(channel);
        // Inherited callback for changes of the player's record.
        onPlayerGameUpdate = onUpdate;
    }

    public Task<VLAPIResponse<List<IMission>>> FetchMissions(string gameId, string playerId, IEnumerable<string> types) =>
        Send(client.FetchMissionsAsync, new FetchMissionsRequest { GameId = gameId, PlayerId = playerId, MissionTypes = { types } },
            reply => reply.Missions.Select(mission => new Mission(mission)).ToList<IMission>());

    public Task<VLAPIResponse<bool>> UpdateMissions(string gameId, string playerId, IEnumerable<IMission> missions) =>
        Send(client.UpdateMissionAsync,
            new UpdateMissionsRequest { GameId = gameId, PlayerId = playerId, MissionUpdates = { missions.Select(mission => mission.ToUpdate()) } },
            reply => IsDone(reply.Status));

    public async Task<ClaimMissionResponse> ClaimReward(string gameId, string playerId, IEnumerable<string> missionIds)
    {
        var request = new ClaimMissionRewardsRequest { GameId = gameId, PlayerId = playerId, MissionIds = { missionIds } };
        var response = await Send(client.ClaimMissionRewardsAsync, request, reply =>
        {
            // Claiming can change the player's record, so the record in the reply is processed
            // before the rewards are returned.
            Update(reply.Status, reply.PlayerGame, reply.PlayerGameEncrypted);
            return reply.MissionRewards.ToDictionary(paid => paid.Key, paid => paid.Value.Rewards.ToList());
        });
        // Without a result the dictionary is empty, not null, so ClaimMissionResponse.IsPaid can
        // read its count.
        return new(response.ResponseStatus, response.Response ?? []);
    }
}
