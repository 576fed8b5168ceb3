/*
 * Wraps item calls of the player API: each method builds a request and gives it to the inherited
 * Send with a function that turns the reply into the caller's result. Claims, unlocks and sales
 * first pass the player record from the reply to the inherited Update; the level progression query
 * and the conversion don't. Init has to run before the other methods, because it supplies the API
 * client they call and the callback for record updates.
 */
using Api;

namespace Client;

/// <summary>Calls the methods of the player service that deal with items.</summary>
public sealed class PlayerItemService : RecordKeepingClient, IPlayerService, IPlayerItemService
{
    public const string Id = "PlayerItem";

    /// <summary>
    /// Built on NoChannel so that the field is never null; calls made before Init go through this
    /// client.
    /// </summary>
    Player.PlayerClient playerClient = new(NoChannel.Instance);

    public override string ClientId => Id;

    public void Init(VLPlayerClient client, Action<VLPlayerGame> onUpdate)
    {
        playerClient = client.GetApiClient();
        onPlayerGameUpdate = onUpdate;
    }

    public Task<VLAPIResponse<IEnumerable<Reward>>> ClaimItem(
        string gameId, string playerId, string itemId, ClaimType claimType, IReadOnlyDictionary<string, object?>? additionalData = null)
    {
        var request = new ClaimItemRequest { GameId = gameId, PlayerId = playerId, ItemId = itemId, Type = claimType };
        // Add throws on a null dictionary, so an empty one stands in when the conversion gives
        // null, and the context stays empty.
        request.Context.Add(VLProtoValue.ToValueDictionary(additionalData) ?? []);
        return Send(playerClient.ClaimItemAsync, request, reply =>
        {
            Update(reply.Status, reply.PlayerGame, reply.PlayerGameEncrypted, reply.DataAsJson);
            return (IEnumerable<Reward>)reply.Rewards;
        });
    }

    public Task<VLAPIResponse<VLPlayerGame>> UnlockItem(
        string gameId, string playerId, string itemId, UnlockType unlockType, IReadOnlyDictionary<string, object?>? additionalData = null)
    {
        var request = new UnlockItemRequest { GameId = gameId, PlayerId = playerId, ItemId = itemId, Type = unlockType };
        request.Context.Add(VLProtoValue.ToValueDictionary(additionalData) ?? []);
        return Send(playerClient.UnlockItemAsync, request, reply =>
        {
            // Has to come before the return, which reads the shared record and not the reply. The
            // other way round, the caller would get the record from before the unlock.
            Update(reply.Status, reply.PlayerGame, reply.PlayerGameEncrypted, reply.DataAsJson);
            // If the item was unlocked, this is now the record from the reply.
            return VLSDKManager.CurrentPlayerGame;
        });
    }

    public Task<VLAPIResponse<SellItemResponse>> SellItem(string gameId, string playerId, string itemId, int quantity, string order)
    {
        var request = new SellItemRequest { GameId = gameId, PlayerId = playerId, ItemId = itemId, Quantity = quantity, Order = order };
        return Send(playerClient.SellItemAsync, request, reply =>
        {
            Update(reply.Status, reply.PlayerGame, reply.PlayerGameEncrypted);
            return new SellItemResponse(reply.Rewards, reply.SoldItem);
        });
    }

    public Task<VLAPIResponse<GetLevelProgressionRewardStatusReply>> GetLevelProgressionClaimStatus(string gameId, string playerId) =>
        Send(playerClient.GetLevelProgressionRewardStatusAsync,
            new GetLevelProgressionRewardStatusRequest { GameId = gameId, PlayerId = playerId }, reply => reply);

    public Task<VLAPIResponse<ConvertRewardResponse>> ConvertReward(string gameId, string playerId, string itemId, ConvertRewardType convertType)
    {
        var request = new ConvertRewardRequestV2 { GameId = gameId, PlayerId = playerId, ItemId = itemId, Type = convertType };
        // One result for both ways of getting nothing: a reply whose status isn't done, and a
        // failed call, which has no reply to read. Its rewards are null, but it keeps the
        // requested type.
        var nothing = new ConvertRewardResponse(rewards: null, convertType);
        return Send(playerClient.ConvertRewardV2Async, request,
            reply => IsDone(reply.Status) ? new ConvertRewardResponse(reply.Rewards, convertType) : nothing, ifFailed: nothing);
    }
}
