/*
 * Fetches, claims and converts prize-wheel rewards over gRPC. InitChannel has to come first, since
 * the client is bound to NoChannel until then. Each request goes through Send together with a
 * function that turns the reply into a record for the game. Claims and conversions also hand the
 * player's game from the reply to Update, while fetching leaves it alone.
 */
using Api;
using Grpc.Core;
using Protocol;

namespace Client;

/// <summary>Calls the service for prize wheels, which draws the rewards.</summary>
public sealed class SpinnerRewardService : RecordKeepingClient, ISpinnerRewardService, ISDKService
{
    SpinnerReward.SpinnerRewardClient _client = new(NoChannel.Instance);

    public override string ClientId => ServiceIds.SpinnerId;

    /// <summary>
    /// Replaces the client and the listener together, so calls made from now on use the new
    /// channel.
    /// </summary>
    public void InitChannel(ChannelBase channel, Action<VLPlayerGame> onUpdate)
    {
        _client = new SpinnerReward.SpinnerRewardClient(channel);
        onPlayerGameUpdate = onUpdate;
    }

    public Task<VLAPIResponse<SpinnerRewardReply>> GetSpinnerRewards(string playerId, string gameId, SpinnerType spinnerType, SpinnerSubType subType)
    {
        // Carries only the wheel's type. It is the result both for a reply that isn't done and for
        // a failed call, so callers can still tell which wheel was meant.
        var empty = new SpinnerRewardReply(spinnerType);
        var request = new SpinnerRewardGetRequest { GameId = gameId, Type = spinnerType, PlayerId = playerId, SubType = subType };
        return Send(_client.GetSpinnerRewardsAsync, request, reply =>
        {
            if (!IsDone(reply.Status)) return empty;
            return empty with
            {
                rewards = [.. reply.Rewards],
                finalRewards = [.. reply.FinalRewards],
                spinInfo = [.. reply.SpinStatusInfo],
                CustomInfo = Json.ReadObject(reply.CustomData),
            };
        }, ifFailed: empty);
    }

    public Task<VLAPIResponse<ClaimSpinnerRewardReply>> ClaimSpinnerReward(string gameId,
        string playerId, IEnumerable<Reward> rewardsToClaim, SpinnerType spinnerType)
    {
        var nothing = new ClaimSpinnerRewardReply(spinnerType);
        // The nested initializer adds to the request's own list, so rewardsToClaim is enumerated
        // here, before anything is sent.
        var request = new SpinnerRewardClaimRequest { GameId = gameId, Type = spinnerType, PlayerId = playerId, ClaimRewards = { rewardsToClaim } };
        return Send(_client.ClaimSpinnerRewardAsync, request, reply =>
        {
            // Comes before the status check, so Update also receives replies that aren't done,
            // along with their status.
            Update(reply.Status, reply.PlayerGame, reply.PlayerGameEncrypted);
            if (!IsDone(reply.Status)) return nothing;
            return nothing with
            {
                rewards = [.. reply.Rewards],
                duplicateItems = new Dictionary<string, Reward>(reply.DuplicateItems),
                spinInfo = [.. reply.SpinStatusInfo],
            };
        }, ifFailed: nothing);
    }

    public Task<VLAPIResponse<ClaimSpinnerRewardReply>> ConvertReward(string gameId, string playerId, string itemId, SpinnerType spinnerType)
    {
        var nothing = new ClaimSpinnerRewardReply(spinnerType);
        var request = new ConvertRewardRequest { GameId = gameId, Type = spinnerType, PlayerId = playerId, ItemId = itemId };
        return Send(_client.ConvertRewardAsync, request, reply =>
        {
            Update(reply.Status, reply.PlayerGame, reply.PlayerGameEncrypted);
            // Takes only the rewards from the reply; spinInfo and duplicateItems stay as they are
            // in the empty result.
            return IsDone(reply.Status) ? nothing with { rewards = [.. reply.Rewards] } : nothing;
        }, ifFailed: nothing);
    }
}
