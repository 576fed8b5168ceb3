/*
 * Gives the game one shared entry to the voice service. Init must run first, since it creates the
 * client that the instance methods reach through Ask; until then they return an error response
 * without contacting the server. GenerateHerokuTokenRequest needs no Init, because it fetches its
 * token over https.
 */
using Api;
using Client;
using Grpc.Core;
using VelMora.Voice;

namespace VelMora.Core;

/// <summary>Holds the client for voice tokens and calls.</summary>
public sealed class VLAudioClientManager
{
    public const string LoginTokenAction = "login", JoinTokenAction = "join", KickTokenAction = "kick", MuteTokenAction = "mute";

    /// <summary>Environment variable with the https address of a server that issues tokens for another voice service.</summary>
    const string kTokenSource = "QUORRELS_VOICE_TOKENS";

    /// <summary>
    /// Null until Init has run, which Ask checks.
    /// </summary>
    VLAudioClient? _audioClient;
    /// <summary>
    /// Number for the next token request.
    /// </summary>
    int _serialNumber = 1;

    public static VLAudioClientManager Instance { get; } = new();

    /// <summary>
    /// Can be called again for a new channel: later requests use the new client, and serials
    /// restart at 1.
    /// </summary>
    public static void Init(ChannelBase channel)
    {
        Instance._audioClient = new VLAudioClient(channel);
        Instance._serialNumber = 1;
    }

    /// <summary>
    /// The serial is taken inside the lambda, which runs only if there is a client. Requests before
    /// Init therefore use up no number, and the first two after it send 1 and 2.
    /// </summary>
    public Task<VLAPIResponse<string>> GenerateTokenRequest(string gameId, string playerId, string action, string fromUri = "", string toUri = "") =>
        Ask(client => client.GenerateTokenRequest(gameId, playerId, action, _serialNumber++, fromUri, toUri), ifFailed: "");

    public Task<VLAPIResponse<string>> GenerateAgoraTokenRequest(
        string gameId, string playerId, string agoraUid, VLAudioParticipantRole role, string channelName) =>
        Ask(client => client.GenerateAgoraTokenRequest(gameId, playerId, agoraUid, role, channelName), ifFailed: "");

    public Task<VLAPIResponse<bool>> StartCall(string callId, string dataAsJson) => Ask(client => client.StartCall(callId, dataAsJson));
    public Task<VLAPIResponse<bool>> EndCall(string callId) => Ask(client => client.EndCall(callId));
    public Task<VLAPIResponse<bool>> UpdateCall(string callId, string dataAsJson) => Ask(client => client.UpdateCall(callId, dataAsJson));
    public Task<VLAPIResponse<CallStatusReply>> CallStatus(string callId) => Ask(client => client.CallStatus(callId));
    public Task<VLAPIResponse<bool>> ClaimAdmin(string callId, string admin, string dataAsJson) =>
        Ask(client => client.ClaimAdmin(callId, admin, dataAsJson));

    /// <summary>Not in use. Fetches a token from the address in <see cref="kTokenSource"/>, which must be https. Returns null if that fails.</summary>
    public static Task<string?> GenerateHerokuTokenRequest(string groupId, uint uid) =>
        Get($"?channel={Uri.EscapeDataString(groupId)}&uid={uid}");

    static async Task<string?> Get(string queryString)
    {
        string? address = Environment.GetEnvironmentVariable(kTokenSource);
        // An unset variable fails to parse, so it also ends here with null.
        if (!Uri.TryCreate(address, UriKind.Absolute, out var source) || source.Scheme != Uri.UriSchemeHttps) return null;
        try
        {
            // The leading slash replaces any path in the address: with group "a b" and uid 7, the
            // request goes to /access_token?channel=a%20b&uid=7 on that host.
            return await Web.Http.GetStringAsync(new Uri(source, "/access_token" + queryString));
        }
        catch (Exception error) when (error is HttpRequestException or OperationCanceledException)
        {
            // Reached on connection errors, error statuses and timeouts; other exceptions go to
            // the caller.
            Log.Write($"no voice token from {source.Host}: {error.Message}");
            return null;
        }
    }

    /// <summary>
    /// Without a client, the result is a completed task with a generic error and the fallback: an
    /// empty string for tokens, false for bool results, null for CallStatus.
    /// </summary>
    Task<VLAPIResponse<T>> Ask<T>(Func<VLAudioClient, Task<VLAPIResponse<T>>> call, T? ifFailed = default) => _audioClient is { } client
        ? call(client)
        : Task.FromResult(new VLAPIResponse<T>(ErrorCode.UnknownError, ErrorMessages.GENERIC_ERROR_MESSAGE, ifFailed));
}
