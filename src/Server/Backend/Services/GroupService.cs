/*
 * Gives fixed answers to requests about groups, without looking up or storing anything. ListGroups
 * succeeds through calls.OfPlayer with a reply left empty, while the methods that would change a
 * group end in calls.Refused. Each passes on the player id of its request.
 */
using Api;
using Grpc.Core;

namespace Server;

/// <summary>Answers the calls for groups. This server has no groups, so the list is always empty, and all other calls are refused.</summary>
public sealed class GroupService(Calls calls) : Api.Group.GroupBase
{
    /// <summary>
    /// An empty reply rather than an error, so that a client sees a player who has no groups.
    /// </summary>
    public override Task<ListGroupsReply> ListGroups(ListGroupsRequest request, ServerCallContext context) =>
        calls.OfPlayer(context, request.PlayerId, _ => new ListGroupsReply());

    /// <summary>
    /// No code is given here or below, so the default of calls.Refused applies. A more exact reason
    /// can be passed as its code argument.
    /// </summary>
    public override Task<CreateGroupReply> CreateGroup(CreateGroupRequest request, ServerCallContext context) =>
        calls.Refused<CreateGroupReply>(context, request.PlayerId);
    public override Task<UpdateGroupReply> UpdateGroup(UpdateGroupRequest request, ServerCallContext context) =>
        calls.Refused<UpdateGroupReply>(context, request.PlayerId);
    public override Task<ChangeOwnerReply> ChangeOwner(ChangeOwnerRequest request, ServerCallContext context) =>
        calls.Refused<ChangeOwnerReply>(context, request.PlayerId);
    public override Task<DeleteGroupReply> DeleteGroup(DeleteGroupRequest request, ServerCallContext context) =>
        calls.Refused<DeleteGroupReply>(context, request.PlayerId);
    public override Task<JoinGroupReply> JoinGroup(JoinGroupRequest request, ServerCallContext context) =>
        calls.Refused<JoinGroupReply>(context, request.PlayerId);
    public override Task<LeaveGroupReply> LeaveGroup(LeaveGroupRequest request, ServerCallContext context) =>
        calls.Refused<LeaveGroupReply>(context, request.PlayerId);
}
