using Api;
using Grpc.Core;
using Microsoft.Extensions.Hosting;

namespace Server;

/// <summary>Keeps a line open to each player who listens.</summary>
public sealed class PushService(Calls calls, PushLines lines, IHostApplicationLifetime server) : Pushes.PushesBase
{
    public override async Task Listen(ListenRequest request, IServerStreamWriter<Push> stream, ServerCallContext context)
    {
        var player = "";
        var greeting = await calls.OfPlayer(context, request.PlayerId, call =>
        {
            player = call.Account.Id;
            return new Push();
        });
        // else the server's end would wait for every player's
        using var end = CancellationTokenSource.CreateLinkedTokenSource(context.CancellationToken, server.ApplicationStopping);
        var line = lines.Open(player);
        try
        {
            await stream.WriteAsync(greeting, end.Token);
            await foreach (var push in line.Reader.ReadAllAsync(end.Token))
                await stream.WriteAsync(push, end.Token);
        }
        catch (OperationCanceledException) when (end.IsCancellationRequested)
        {
            // hung up
        }
        finally
        {
            lines.Close(player, line);
        }
    }
}
