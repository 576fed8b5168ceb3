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
            // Our own way to connect, because a channel that connects by itself waits longer and longer once the server was away.
            ConnectCallback = Connect,
            // Without these a server that vanished without a word is noticed only when the call's patience ends.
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
            // not the address of the channel: the game's own server may still be choosing its ports when that opens
            await ServerAddress.Known.WaitAsync(stop).ConfigureAwait(false);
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
