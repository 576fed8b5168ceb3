using Api;
using Grpc.Core;

namespace Server;

/// <summary>Shows the reward wheels and turns them.</summary>
/// <remarks>
/// The client knows in advance at which piece a wheel will stop. The result stays the same until the turn is taken, since players could otherwise ask
/// until they get the best.
/// </remarks>
public sealed class SpinnerService(Calls calls, Spinner spinner, PlayerMessages messages) : SpinnerReward.SpinnerRewardBase
{
    public override Task<SpinnerRewardGetReply> GetSpinnerRewards(SpinnerRewardGetRequest request, ServerCallContext context) =>
        calls.InGame<SpinnerRewardGetReply>(context, request.PlayerId, (call, game) =>
        {
            if (!Enum.IsDefined(request.Type))
                return Calls.ReplyWith<SpinnerRewardGetReply>(ErrorCode.MissingData);
            return spinner.Look(game, request.Type, call.Now);
        });

    public override Task<SpinnerRewardClaimReply> ClaimSpinnerReward(SpinnerRewardClaimRequest request, ServerCallContext context) =>
        calls.InGame<SpinnerRewardClaimReply>(context, request.PlayerId, (call, game) =>
        {
            if (!Enum.IsDefined(request.Type))
                return Calls.ReplyWith<SpinnerRewardClaimReply>(ErrorCode.MissingData);
            // GetSpinnerRewards has sent the id of the turn with the reward, and the client sends it back.
            var turnId = request.ClaimRewards.FirstOrDefault()?.AppliedTo ?? "";
            var grant = new Grant();
            var code = spinner.Turn(game, request.Type, turnId, call.Now, grant);
            if (code != ErrorCode.Success)
                return Calls.ReplyWith<SpinnerRewardClaimReply>(code);
            var reply = new SpinnerRewardClaimReply
            {
                Type = request.Type,
                Rewards = { grant.Shown },
                SpinStatusInfo = { spinner.Turns(game, call.Now) },
                PlayerGame = messages.OwnRecord(call.Account),
                PlayerGameEncrypted = PlayerMessages.Sealed(call.Account),
            };
            foreach (var (item, instead) in grant.Duplicates)
                reply.DuplicateItems[item] = PlayerMessages.Reward(instead);
            return reply;
        });

    public override Task<ConvertRewardReply> ConvertReward(ConvertRewardRequest request, ServerCallContext context) =>
        calls.InGame<ConvertRewardReply>(context, request.PlayerId, (_, game) =>
        {
            if (Spinner.TakeReplacement(game, request.Type, request.ItemId) is not { } instead)
                return Calls.ReplyWith<ConvertRewardReply>(ErrorCode.PlayerClaimNoRewardsAvailable);
            return new() { Type = request.Type, Rewards = { PlayerMessages.Reward(instead) } };
        });
}
