using Api;
using Grpc.Core;
using Microsoft.Extensions.Hosting;

namespace Server;

/// <summary>Keeps a connection open to each player for pushes.</summary>
public sealed class PushService(Calls calls, PushConnections connections, IHostApplicationLifetime server) : Pushes.PushesBase
{
    public override async Task Listen(ListenRequest request, IServerStreamWriter<Push> stream, ServerCallContext context)
    {
        var player = "";
        // Throws if the player isn't signed in. The greeting is empty, and only confirms the connection.
        var greeting = await calls.OfPlayer(context, request.PlayerId, call =>
        {
            player = call.Account.Id;
            return new Push();
        });
        // The connection also ends when the server stops, which would otherwise wait until all clients have disconnected.
        using var end = CancellationTokenSource.CreateLinkedTokenSource(context.CancellationToken, server.ApplicationStopping);
        var queue = connections.Open(player);
        try
        {
            await stream.WriteAsync(greeting, end.Token);
            await foreach (var push in queue.Reader.ReadAllAsync(end.Token))
                await stream.WriteAsync(push, end.Token);
        }
        catch (OperationCanceledException) when (end.IsCancellationRequested)
        {
            // The client has disconnected, or the server stops.
        }
        finally
        {
            connections.Close(player, queue);
        }
    }
}
