using Api;
using Grpc.Core;
using Protocol;

namespace Client;

/// <summary>Calls the service for prize wheels, which draws the rewards.</summary>
public sealed class SpinnerRewardService : RecordKeepingClient, ISpinnerRewardService, ISDKService
{
    SpinnerReward.SpinnerRewardClient _client = new(NoChannel.Instance);

    public override string ClientId => ServiceIds.SpinnerId;

    public void InitChannel(ChannelBase channel, Action<VLPlayerGame> onUpdate)
    {
        _client = new SpinnerReward.SpinnerRewardClient(channel);
        onPlayerGameUpdate = onUpdate;
    }

    public Task<VLAPIResponse<SpinnerRewardReply>> GetSpinnerRewards(string playerId, string gameId, SpinnerType spinnerType, SpinnerSubType subType)
    {
        var wheel = new SpinnerRewardReply(spinnerType);
        return Send(_client.GetSpinnerRewardsAsync, new SpinnerRewardGetRequest { GameId = gameId, Type = spinnerType, PlayerId = playerId, SubType = subType },
            reply =>
            {
                if (!IsDone(reply.Status)) return wheel;
                return wheel with
                {
                    rewards = [.. reply.Rewards],
                    finalRewards = [.. reply.FinalRewards],
                    spinInfo = [.. reply.SpinStatusInfo],
                    CustomInfo = Json.ReadObject(reply.CustomData),
                };
            }, wheel);
    }

    public Task<VLAPIResponse<ClaimSpinnerRewardReply>> ClaimSpinnerReward(string gameId,
        string playerId, IEnumerable<Reward> rewardsToClaim, SpinnerType spinnerType)
    {
        var nothing = new ClaimSpinnerRewardReply(spinnerType);
        return Send(_client.ClaimSpinnerRewardAsync,
            new SpinnerRewardClaimRequest { GameId = gameId, Type = spinnerType, PlayerId = playerId, ClaimRewards = { rewardsToClaim } }, reply =>
        {
            Update(reply.Status, reply.PlayerGame, reply.PlayerGameEncrypted);
            if (!IsDone(reply.Status)) return nothing;
            return nothing with
            {
                rewards = [.. reply.Rewards],
                duplicateItems = new Dictionary<string, Reward>(reply.DuplicateItems),
                spinInfo = [.. reply.SpinStatusInfo],
            };
        }, nothing);
    }

    public Task<VLAPIResponse<ClaimSpinnerRewardReply>> ConvertReward(string gameId, string playerId, string itemId, SpinnerType spinnerType)
    {
        var nothing = new ClaimSpinnerRewardReply(spinnerType);
        return Send(_client.ConvertRewardAsync, new ConvertRewardRequest { GameId = gameId, Type = spinnerType, PlayerId = playerId, ItemId = itemId }, reply =>
        {
            Update(reply.Status, reply.PlayerGame, reply.PlayerGameEncrypted);
            return IsDone(reply.Status) ? nothing with { rewards = [.. reply.Rewards] } : nothing;
        }, nothing);
    }
}
