/*
 * Lists a player's missions and pays out those they claim. calls.InGame supplies the game record,
 * missions does the counting and claiming, and this class picks the mission types and builds the
 * replies. Progress that clients report is ignored, so only the state kept in the game record
 * matters.
 */
using Api;
using Grpc.Core;

namespace Server;

/// <summary>Lists missions and pays their rewards.</summary>
public sealed class MissionService(Calls calls, Missions missions, PlayerMessages messages) : Mission.MissionBase
{
    public override Task<FetchMissionsReply> FetchMissions(FetchMissionsRequest request, ServerCallContext context) =>
        calls.InGame<FetchMissionsReply>(context, request.PlayerId, (call, game) =>
        {
            // A single Type takes precedence over the list: with Type "a" and MissionTypes "b" and
            // "c", only "a" is used.
            IEnumerable<string> types = request.Type == "" ? request.MissionTypes : [request.Type];
            // Must come before List, which would otherwise show outdated missions.
            missions.BringUpToDate(game, types, call.Now);
            return new() { Missions = { missions.List(game, types, call.Now) } };
        });

    /// <summary>Changes nothing. Clients only count progress to show it at once, while the server counts for itself.</summary>
    public override Task<UpdateMissionsReply> UpdateMission(UpdateMissionsRequest request, ServerCallContext context) =>
        calls.InGame<UpdateMissionsReply>(context, request.PlayerId, (_, _) => new());

    public override Task<ClaimMissionRewardsReply> ClaimMissionRewards(ClaimMissionRewardsRequest request, ServerCallContext context) =>
        calls.InGame<ClaimMissionRewardsReply>(context, request.PlayerId, (call, game) =>
        {
            var reply = new ClaimMissionRewardsReply();
            foreach (var id in request.MissionIds)
            {
                // Each mission gets its own Grant, so that its rewards appear under its id only.
                var grant = new Grant();
                // Ids that can't be claimed are skipped: if one of three succeeds, the reply has
                // one entry and no error.
                if (missions.Claim(game, id, call.Now, grant))
                    reply.MissionRewards[id] = new RewardList { Rewards = { grant.Shown } };
            }
            if (reply.MissionRewards.Count == 0)
                return Calls.ReplyWith<ClaimMissionRewardsReply>(ErrorCode.PlayerClaimNoRewardsAvailable);
            reply.PlayerGame = messages.OwnRecord(call.Account);
            reply.PlayerGameEncrypted = PlayerMessages.Sealed(call.Account);
            return reply;
        });
}
