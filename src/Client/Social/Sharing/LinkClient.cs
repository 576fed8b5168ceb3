using Api;
using Grpc.Core;

namespace Client;

/// <summary>Asks the server for short addresses, and for the long ones behind them.</summary>
public sealed class LinkClient(ChannelBase channel) : GRPCClientBase
{
    readonly Links.LinksClient _client = new(channel);

    /// <summary>The short address, with a name of the server under which others reach it too, if it has one.</summary>
    public Task<VLAPIResponse<string>> Keep(string address) => Send(
        _client.KeepAsync, new KeepLinkRequest { PlayerId = VLSDKManager.PlayerId, Address = address },
        reply => $"{QZ.QZConstants.CustomScheme}://{HostFor(reply.Host)}/l/{reply.Id}");

    public Task<VLAPIResponse<string>> Find(string id) => Send(_client.FindAsync, new FindLinkRequest { Id = id }, reply => reply.Address);

    static string HostFor(string own) => own != "" && ServerAddress.Current.IsThisComputer ? own : ServerAddress.Current.Host;
}
