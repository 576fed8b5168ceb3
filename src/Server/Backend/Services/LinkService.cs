using Api;
using Grpc.Core;

namespace Server;

/// <summary>Short links.</summary>
public sealed class LinkService(Calls calls, ShortLinks links, LocalServerOptions options) : Links.LinksBase
{
    /// <summary>Asked for each link: in the weeks that a server runs, its network may give it another address.</summary>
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
