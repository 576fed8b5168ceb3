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
        calls.OfPlayer(context, request.PlayerId, call =>
        {
            if (links.Keep(call, request.Address) is not { } id)
                return Calls.ReplyWith<KeepLinkReply>(ErrorCode.MissingData);
            return new KeepLinkReply { Id = id, Host = Host };
        });

    public override Task<FindLinkReply> Find(FindLinkRequest request, ServerCallContext context) =>
        // The request names no player: anybody who is signed in may open a link.
        calls.OfPlayer(context, playerId: "", call =>
        {
            if (ShortLinks.Find(call.Store, request.Id) is not { } address)
                return Calls.ReplyWith<FindLinkReply>(ErrorCode.MissingData);
            return new FindLinkReply { Address = address };
        });
}
