using System.Net.Security;
using System.Net.Sockets;
using Grpc.Net.Client;

namespace Client;

/// <summary>Opens the one encrypted channel that all backend calls share.</summary>
static class ServerChannel
{
    public static GrpcChannel Open(ServerAddress server)
    {
        var connection = new SocketsHttpHandler
        {
            ConnectTimeout = TimeSpan.FromSeconds(5),
            // With this callback the channel reconnects at once. By default it waits longer and longer after the server was unreachable.
            ConnectCallback = Connect,
            // Without pings, a server that has silently disappeared would only be noticed when the call times out.
            KeepAlivePingDelay = TimeSpan.FromSeconds(5),
            KeepAlivePingTimeout = TimeSpan.FromSeconds(5),
            KeepAlivePingPolicy = HttpKeepAlivePingPolicy.WithActiveRequests,
            SslOptions = new SslClientAuthenticationOptions
            {
                RemoteCertificateValidationCallback = (_, certificate, _, _) => ServerTrust.Trusts(certificate),
            },
        };
        return GrpcChannel.ForAddress($"https://{server.Host}:{server.BackendPort}", new GrpcChannelOptions
        {
            HttpHandler = new NetworkTrouble.Handler(connection),
            DisposeHttpClient = true,
            MaxReceiveMessageSize = 16 * 1024 * 1024,
        });
    }

    static async ValueTask<Stream> Connect(SocketsHttpConnectionContext connection, CancellationToken stop)
    {
        var socket = new Socket(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
        try
        {
            // The channel's address may be outdated, since the game's own server may have chosen its ports after the channel was created.
            await ServerAddress.Ready.WaitAsync(stop).ConfigureAwait(false);
            var server = ServerAddress.Current;
            await socket.ConnectAsync(server.Host, server.BackendPort, stop).ConfigureAwait(false);
            return new NetworkStream(socket, ownsSocket: true);
        }
        catch
        {
            socket.Dispose();
            throw;
        }
    }
}
