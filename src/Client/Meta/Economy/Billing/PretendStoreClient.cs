using Api;
using Grpc.Core;

namespace Client;

/// <summary>Calls the pretend store, which takes pocket money.</summary>
public sealed class PretendStoreClient(ChannelBase channel) : GRPCClientBase
{
    readonly PretendStore.PretendStoreClient client = new(channel);

    /// <summary>Fetches the player's pocket money, and their payments for items that haven't been delivered.</summary>
    public Task<VLAPIResponse<LookReply>> FetchPocketMoney() =>
        Send(client.LookAsync, new LookRequest { PlayerId = VLSDKManager.PlayerId }, reply => reply);

    /// <summary>Pays for an order. Can be repeated safely: the same order is charged only once.</summary>
    public Task<VLAPIResponse<Payment>> Pay(string orderId, string productId, string itemId) => Send(client.PayAsync,
        new PayRequest { PlayerId = VLSDKManager.PlayerId, OrderId = orderId, ProductId = productId, ItemId = itemId }, reply => reply.Payment);
}
