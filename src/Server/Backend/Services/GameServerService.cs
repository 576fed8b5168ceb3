using Api;
using Grpc.Core;
using Protocol;

namespace Server;

/// <summary>Directs clients to the rooms of this server, under the host name by which they have reached it.</summary>
public sealed class GameServerService(Calls calls) : GameService.GameServiceBase
{
    public override Task<GetConnectionReply> GetConnection(GetConnectionRequest request, ServerCallContext context) =>
        calls.OfPlayer(context, request.PlayerId, _ => new GetConnectionReply { Hostname = HostOf(context.Host), Zone = RoomSignIn.ZONE });

    static string HostOf(string authority)
    {
        var colon = authority.LastIndexOf(':');
        return colon > 0 ? authority[..colon] : authority;
    }
}
