using Api;
using Grpc.Core;

namespace Client;

/// <summary>Calls the store that takes pocket money.</summary>
public sealed class PretendStoreClient(ChannelBase channel) : GRPCClientBase
{
    readonly PretendStore.PretendStoreClient client = new(channel);

    public Task<VLAPIResponse<LookReply>> Look() => Send(client.LookAsync, new LookRequest { PlayerId = VLSDKManager.PlayerId }, reply => reply);

    /// <summary>May be sent again with the same order: it is paid once.</summary>
    public Task<VLAPIResponse<Payment>> Pay(string orderId, string productId, string itemId) => Send(client.PayAsync,
        new PayRequest { PlayerId = VLSDKManager.PlayerId, OrderId = orderId, ProductId = productId, ItemId = itemId }, reply => reply.Payment);
}
