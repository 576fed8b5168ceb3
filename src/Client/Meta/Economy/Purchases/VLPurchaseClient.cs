/*
 * Turns a purchase into a gRPC request and the reply into a ClaimResponse. MakePurchase fills the
 * request, adds the context and the device data, and sends it through the inherited Ask with the
 * player's header metadata. Whether the reply is missing, refused or successful, the caller gets a
 * ClaimResponse whose token is the product id.
 */
using Api;
using Grpc.Core;
using Protocol;

namespace Client;

/// <summary>Calls the service that charges for an item and delivers it.</summary>
public sealed class VLPurchaseClient(ChannelBase channel) : GRPCClientBase
{
    readonly Purchase.PurchaseClient purchaseClient = new(channel);

    public async Task<ClaimResponse> MakePurchase(string playerId, string gameId,
        string itemId, string appliedTo, int quantity, string currency, string actualCost,
        string productId, string receipt, string costId, IReadOnlyDictionary<string, object?>? context, string itemType)
    {
        var request = new MakePurchaseRequest
        {
            PlayerId = playerId,
            GameId = gameId,
            ItemId = itemId,
            AppliedTo = appliedTo,
            Quantity = quantity,
            Currency = currency,
            Cost = actualCost,
            ProductId = productId,
            Receipt = receipt,
            CostId = costId,
            ItemType = itemType,
            DeviceType = deviceType,
            DeviceId = TarselDeviceInfo.DeviceId,
        };
        // The map can't take null, so a context that converts to null adds no entries.
        request.Context.Add(VLProtoValue.ToValueDictionary(context) ?? []);
        var (reply, code) = await Ask(purchaseClient.MakePurchaseAsync, request, VLPlayerClient.GetHeaderMetaData());
        // Without a reply there is no status to read, so the response carries the code from Ask
        // and a generic message.
        if (reply is null)
            return new ClaimResponse(code, ErrorMessages.GENERIC_ERROR_MESSAGE, token: productId);
        var status = StatusOf(reply);
        // Only a completed purchase moves the server time. Other replies still go on to the
        // response below, with their status.
        if (IsDone(status))
            VLSDKManager.UpdateServerTime(status.ServerTime);
        return new ClaimResponse(token: productId, status)
        {
            Rewards = [.. reply.Rewards],
            DisplayRewards = [.. reply.RewardList],
            DuplicateItems = new Dictionary<string, Reward>(reply.DuplicateItems),
            CustomInfo = Json.ReadObject(reply.DataAsJson),
            PlayerGame = reply.PlayerForGame is { } record ? new VLProtoPlayerGame(record, reply.PlayerGameEncrypted, reply.DataAsJson) : null,
        };
    }
}
