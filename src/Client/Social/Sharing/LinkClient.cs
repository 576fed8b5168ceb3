using Api;
using Grpc.Core;

namespace Client;

/// <summary>Calls the server's link service, which shortens addresses and finds them again.</summary>
public sealed class LinkClient(ChannelBase channel) : GRPCClientBase
{
    readonly Links.LinksClient _client = new(channel);

    /// <summary>
    /// Shortens an address. If the server runs on this computer and is open to others, the link contains the address under which they reach it.
    /// </summary>
    public Task<VLAPIResponse<string>> Shorten(string address) => Send(
        _client.KeepAsync, new KeepLinkRequest { PlayerId = VLSDKManager.PlayerId, Address = address },
        reply => $"{QZ.QZConstants.CustomScheme}://{HostFor(reply.Host)}/l/{reply.Id}");

    public Task<VLAPIResponse<string>> Find(string id) => Send(_client.FindAsync, new FindLinkRequest { Id = id }, reply => reply.Address);

    static string HostFor(string publicHost) => publicHost != "" && ServerAddress.Current.IsThisComputer ? publicHost : ServerAddress.Current.Host;
}
