/*
 * Turns the description of a match into one gRPC call, and the reply into a server address. Before
 * InitChannel and again after Dispose, the client is built on NoChannel, so the field is never
 * null.
 */
using Api;
using Grpc.Core;

namespace Client;

/// <summary>Asks the backend which realtime server to play on.</summary>
public sealed class GameServerService : GRPCClientBase, IGameServerService, ISDKService, IDisposable
{
    /// <summary>Seconds to wait for a response. Without one, a server from the settings is used.</summary>
    const int kTimeoutSeconds = 10;

    GameService.GameServiceClient _client = new(NoChannel.Instance);

    public override string ClientId => ServiceIds.GameServerId;

    public void InitChannel(ChannelBase channel, Action<VLPlayerGame> onPlayerGameUpdate) => _client = new GameService.GameServiceClient(channel);

    public void Dispose() => _client = new(NoChannel.Instance);

    public async Task<VLAPIResponse<GameServerInfo>> GetGameServerDetails(GameServerRequestArgs args)
    {
        // Disposed only once Send has finished, so the call below must stay awaited.
        using var timeout = new CancellationTokenSource(TimeSpan.FromSeconds(kTimeoutSeconds));
        // If IsDone rejects the status, the result holds no address, and QZRegionServerManager
        // falls back to a server from the settings.
        return await Send(_client.GetConnectionAsync, new GetConnectionRequest
        {
            PlayerId = args.playerId,
            Game = args.gameId,
            Mode = args.gameMode,
            Region = args.region,
            RoomCode = args.roomCode,
            LastHost = args.lastHost,
            EventId = args.eventId,
        }, reply => IsDone(reply.Status) ? new GameServerInfo(reply.Hostname, reply.Zone) : null, stop: timeout.Token);
    }
}
