using Api;
using Grpc.Core;
using Mission = VelMora.Core.Models.Mission;

namespace Client;

/// <summary>Calls the service of missions.</summary>
public sealed class MissionClient : RecordKeepingClient
{
    readonly Api.Mission.MissionClient client;

    public MissionClient(ChannelBase channel, Action<VLPlayerGame> onUpdate) => (client, onPlayerGameUpdate) = (new(channel), onUpdate);

    public Task<VLAPIResponse<List<Mission>>> FetchMissions(string gameId, string playerId, IEnumerable<string> types) =>
        Send(client.FetchMissionsAsync, new FetchMissionsRequest { GameId = gameId, PlayerId = playerId, MissionTypes = { types } },
            reply => reply.Missions.Select(mission => new Mission(mission)).ToList());

    public Task<VLAPIResponse<bool>> UpdateMissions(string gameId, string playerId, IEnumerable<Mission> missions) =>
        Send(client.UpdateMissionAsync,
            new UpdateMissionsRequest { GameId = gameId, PlayerId = playerId, MissionUpdates = { missions.Select(mission => mission.ToUpdate()) } },
            reply => IsDone(reply.Status));

    /// <summary>Answers the ids of those that were paid.</summary>
    public Task<VLAPIResponse<List<string>>> ClaimReward(string gameId, string playerId, IEnumerable<string> missionIds) =>
        Send(client.ClaimMissionRewardsAsync, new ClaimMissionRewardsRequest { GameId = gameId, PlayerId = playerId, MissionIds = { missionIds } }, reply =>
        {
            Update(reply.Status, reply.PlayerGame, reply.PlayerGameEncrypted);
            return reply.MissionRewards.Keys.ToList();
        });
}
