/*
 * Extends VLSDKManager with requests about the player's record and items. Most methods start a
 * request on a service of the facade and hand its task to Answer together with the caller's
 * callback; ConvertReward returns the task instead. Claiming, selling and converting use the
 * signed-in player, while the record methods take the ids as arguments. UpdatePlayerGameCustomInfo
 * also changes the local record before sending it, and undoes that if the request fails.
 */
using Api;
using static Client.VLSDKManager;

namespace Client;

/// <summary>Operations on a player's record: fetching it, and equipping, claiming, selling and converting items.</summary>
public static class RecordOperations
{
    extension(VLSDKManager facade)
    {
        public void GetPlayerGame(string gameId, string playerId, Action<VLAPIResponse<VLPlayerGame>>? callback = null) =>
            Answer(facade.SDK.Records.GetPlayerGame(playerId, gameId), callback);

        /// <summary>The callback gets the success, a message and the record.</summary>
        public void GetPlayerGame(string gameId, string playerId, Action<bool, string, VLPlayerGame?> callback) =>
            facade.GetPlayerGame(gameId, playerId, response => callback(response.IsSuccess, response.StatusMessage, response.Response));

        public void GetPlayer(string playerId, Action<VLAPIResponse<VLPlayerProfile>>? callback) => Answer(facade.SDK.Records.GetPlayer(playerId), callback);

        public void EquipItems(string playerId, string gameId, VLPlayerGame record,
            IReadOnlyDictionary<string, string> itemsBySlot, Action<VLAPIResponse<VLPlayerGame>>? callback) =>
            Answer(facade.SDK.Records.EquipWithItems(playerId, gameId, record, itemsBySlot), callback);

        public void UpdatePlayerGameCustomInfo(string playerId, string gameId,
            IReadOnlyDictionary<string, string> info, Action<VLAPIResponse<VLPlayerGame>>? callback)
        {
            // Without a record there is nothing to change or send, so the callback gets the error
            // at once, before this method returns.
            if (CurrentPlayerGame is not { } record)
            {
                callback?.Invoke(new VLAPIResponse<VLPlayerGame>(ErrorCode.InvalidPlayer, ErrorMessages.PLAYER_NOT_REGISTERED));
                return;
            }
            // The old values must be read before the loop overwrites them. A key that the record
            // lacks is remembered as null.
            var before = info.Keys.ToDictionary(key => key, record.GetCustomInfo);
            foreach (var (key, value) in info)
                record.SetCustomInfo(key, value);
            // The request is given the whole record, not the changes, so they must already be in
            // it.
            Answer(facade.SDK.Records.UpdatePlayerGame(playerId, gameId, record), response =>
            {
                // If "title" was "A" and the update to "B" fails, it is "A" again before the
                // callback runs. The captured record is restored, even if CurrentPlayerGame refers
                // to another by then.
                if (!response.IsSuccess)
                    foreach (var (key, value) in before) record.SetCustomInfo(key, value);
                callback?.Invoke(response);
            });
        }

        public void ClaimItem(string itemId, ClaimType claimType, Action<VLAPIResponse<IEnumerable<Reward>>>? callback) =>
            Answer(facade.PlayerItemService.ClaimItem(VLConstants.ClientGameId, PlayerId, itemId, claimType), callback);

        public void SellItem(string itemId, int quantity, string order, Action<VLAPIResponse<SellItemResponse>>? callback) =>
            Answer(facade.PlayerItemService.SellItem(VLConstants.ClientGameId, PlayerId, itemId, quantity, order), callback);

        public void GetLevelProgressionClaimStatus(Action<VLAPIResponse<GetLevelProgressionRewardStatusReply>>? callback) =>
            Answer(facade.PlayerItemService.GetLevelProgressionClaimStatus(VLConstants.ClientGameId, PlayerId), callback);

        // The caller awaits the response and checks it for success, as no callback is involved.
        public Task<VLAPIResponse<ConvertRewardResponse>> ConvertReward(string itemId, ConvertRewardType convertType) =>
            facade.PlayerItemService.ConvertReward(VLConstants.ClientGameId, PlayerId, itemId, convertType);
    }
}
