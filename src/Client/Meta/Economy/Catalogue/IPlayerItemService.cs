/*
 * Defines asynchronous item operations for one player of one game. The tasks yield a VLAPIResponse
 * around the result, such as the rewards of a claim or the player record after an unlock.
 */
using Api;

namespace Client;

/// <summary>Claims, unlocks, sells and converts items.</summary>
public interface IPlayerItemService
{
    Task<VLAPIResponse<IEnumerable<Reward>>> ClaimItem(string gameId, string playerId,
        string itemId, ClaimType claimType, IReadOnlyDictionary<string, object?>? additionalData = null);

    /// <param name="order">Order number. The server executes an order only once.</param>
    Task<VLAPIResponse<SellItemResponse>> SellItem(string gameId, string playerId, string itemId, int quantity, string order);
    Task<VLAPIResponse<GetLevelProgressionRewardStatusReply>> GetLevelProgressionClaimStatus(string gameId, string playerId);
    /// <summary>
    /// The rewards in the result may be null, so check them before enumerating.
    /// </summary>
    Task<VLAPIResponse<ConvertRewardResponse>> ConvertReward(string gameId, string playerId, string itemId, ConvertRewardType convertType);
    Task<VLAPIResponse<VLPlayerGame>> UnlockItem(string gameId, string playerId, string itemId,
        UnlockType unlockType, IReadOnlyDictionary<string, object?>? additionalData = null);
}
