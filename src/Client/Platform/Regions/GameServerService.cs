using Api;
using Grpc.Core;

namespace Client;

/// <summary>Asks the server which realtime server to play on.</summary>
public sealed class GameServerService : GRPCClientBase, IGameServerService, ISDKService, IDisposable
{
    /// <summary>The settings name a server, too, and the player looks at a loading picture.</summary>
    const int kPatienceSeconds = 10;

    GameService.GameServiceClient _client = new(NoChannel.Instance);

    public override string ClientId => ServiceIds.GameServerId;

    public void InitChannel(ChannelBase channel, Action<VLPlayerGame> onPlayerGameUpdate) => _client = new GameService.GameServiceClient(channel);

    public void Dispose() => _client = new(NoChannel.Instance);

    public async Task<VLAPIResponse<GameServerInfo>> GetGameServerDetails(GameServerRequestArgs args)
    {
        using var patience = new CancellationTokenSource(TimeSpan.FromSeconds(kPatienceSeconds));
        return await Send(_client.GetConnectionAsync, new GetConnectionRequest
        {
            PlayerId = args.playerId,
            Game = args.gameId,
            Mode = args.gameMode,
            Region = args.region,
            RoomCode = args.roomCode,
            LastHost = args.lastHost,
            EventId = args.eventId,
        }, reply => IsDone(reply.Status) ? new GameServerInfo(reply.Hostname, reply.Zone) : null, stop: patience.Token);
    }
}
