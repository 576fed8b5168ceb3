using Api;
using Grpc.Core;

namespace Server;

/// <summary>Stores and finds short links.</summary>
public sealed class LinkService(Calls calls, ShortLinks links, LocalServerOptions options) : Links.LinksBase
{
    /// <summary>
    /// Address of this server; empty if it isn't open to others. It is looked up for each link, since it may change in the weeks that a server runs.
    /// </summary>
    string Host => options.OpenToNetwork ? OwnAddress.Find() : "";

    public override Task<KeepLinkReply> Keep(KeepLinkRequest request, ServerCallContext context) =>
        calls.OfPlayer(context, request.PlayerId, call => links.Keep(call, request.Address) is { } id
            ? new KeepLinkReply { Id = id, Host = Host }
            : Calls.Refuse<KeepLinkReply>(ErrorCode.MissingData));

    public override Task<FindLinkReply> Find(FindLinkRequest request, ServerCallContext context) =>
        calls.OfPlayer(context, "", call => ShortLinks.Find(call.Store, request.Id) is { } address
            ? new FindLinkReply { Address = address }
            : Calls.Refuse<FindLinkReply>(ErrorCode.MissingData));
}
