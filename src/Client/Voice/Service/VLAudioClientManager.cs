using Client;
using Grpc.Core;

namespace VelMora.Core;

/// <summary>Keeps the one client of the voice tokens, and numbers what it asks for.</summary>
public sealed class VLAudioClientManager
{
    public const string LoginTokenAction = "login";

    VLAudioClient? _audioClient;
    int _serialNumber = 1;

    public static VLAudioClientManager Instance { get; } = new();

    public static void Init(ChannelBase channel) => (Instance._audioClient, Instance._serialNumber) = (new VLAudioClient(channel), 1);

    public Task<VLAPIResponse<string>> GenerateTokenRequest(string gameId, string playerId, string action) => _audioClient is { } client
        ? client.GenerateTokenRequest(gameId, playerId, action, _serialNumber++)
        : Task.FromResult(new VLAPIResponse<string>(Api.ErrorCode.UnknownError, ErrorMessages.GENERIC_ERROR_MESSAGE, ""));
}
