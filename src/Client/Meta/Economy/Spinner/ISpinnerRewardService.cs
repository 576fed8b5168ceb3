/*
 * Declares the asynchronous calls that fetch wheel rewards, claim them and convert a single item.
 */
using Api;

namespace Client;

/// <summary>Fetches prize wheels and claims their rewards.</summary>
public interface ISpinnerRewardService
{
    /// <summary>
    /// Takes playerId before gameId, unlike the calls below; the compiler accepts swapped strings.
    /// </summary>
    Task<VLAPIResponse<SpinnerRewardReply>> GetSpinnerRewards(string playerId, string gameId, SpinnerType spinnerType, SpinnerSubType subType);
    Task<VLAPIResponse<ClaimSpinnerRewardReply>> ClaimSpinnerReward(string gameId,
        string playerId, IEnumerable<Reward> rewardsToClaim, SpinnerType spinnerType);
    Task<VLAPIResponse<ClaimSpinnerRewardReply>> ConvertReward(string gameId, string playerId, string itemId, SpinnerType spinnerType);
}
