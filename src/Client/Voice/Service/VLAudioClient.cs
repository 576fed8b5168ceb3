using Api;
using Client;
using Grpc.Core;

namespace VelMora.Core;

/// <summary>Asks the server for what opens the voice chat.</summary>
public sealed class VLAudioClient(ChannelBase clientChannel) : GRPCClientBase
{
    readonly Audio.AudioClient _audioClient = new(clientChannel);

    public Task<VLAPIResponse<string>> GenerateTokenRequest(string gameId, string playerId, string action, int serial) => Send(
        _audioClient.GenerateTokenAsync, new GenerateTokenRequest { GameId = gameId, PlayerId = playerId, Action = action, Serial = serial }, reply =>
            reply.Token, "");
}
