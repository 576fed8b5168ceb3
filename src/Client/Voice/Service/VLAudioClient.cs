/*
 * Turns voice requests into gRPC calls on one generated client. Each method fills a request
 * message and passes it to Send with the matching asynchronous call and a function that picks the
 * result from the reply. Token requests yield the token text, changes to a call yield a bool from
 * IsDone, and CallStatus yields the reply itself.
 */
using Api;
using Client;
using Grpc.Core;
using VelMora.Voice;

namespace VelMora.Core;

/// <summary>Calls the server's voice service, which issues tokens but refuses all requests about group calls.</summary>
public sealed class VLAudioClient(ChannelBase clientChannel) : GRPCClientBase
{
    /// <summary>
    /// Built once from the caller's channel and shared by all requests. The channel isn't closed
    /// here.
    /// </summary>
    readonly Audio.AudioClient _audioClient = new(clientChannel);

    /// <summary>
    /// The serial is sent as given; VLAudioClientManager counts it up. A failed request carries an
    /// empty string instead of null.
    /// </summary>
    public Task<VLAPIResponse<string>> GenerateTokenRequest(string gameId, string playerId, string action, int serial, string fromUri, string toUri) =>
        Send(_audioClient.GenerateTokenAsync, new GenerateTokenRequest
        {
            GameId = gameId,
            PlayerId = playerId,
            Action = action,
            Serial = serial,
            FromUri = fromUri,
            ToUri = toUri,
        }, reply => reply.Token, ifFailed: "");

    /// <summary>
    /// The role travels as its number, for example 0 for Role_Attendee and 101 for Role_Admin, so
    /// reordering the enum changes what is sent.
    /// </summary>
    public Task<VLAPIResponse<string>> GenerateAgoraTokenRequest(
        string gameId, string playerId, string agoraUid, VLAudioParticipantRole role, string channelName) =>
        Send(_audioClient.GenerateAgoraTokenAsync, new GenerateAgoraTokenRequest
        {
            GameId = gameId,
            PlayerId = playerId,
            AgoraUid = agoraUid,
            Role = (int)role,
            ChannelName = channelName,
        }, reply => reply.Token, ifFailed: "");

    /// <summary>
    /// The JSON text is passed on unparsed.
    /// </summary>
    public Task<VLAPIResponse<bool>> StartCall(string callId, string customDataAsJson) => Send(
        _audioClient.StartCallAsync, new StartCallRequest { CallId = callId, DataAsJson = customDataAsJson }, reply => IsDone(reply.Status));

    public Task<VLAPIResponse<bool>> EndCall(string callId) => Send(
        _audioClient.EndCallAsync, new EndCallRequest { CallId = callId }, reply => IsDone(reply.Status));

    /// <summary>Asks the server to make a player the administrator of the call.</summary>
    public Task<VLAPIResponse<bool>> ClaimAdmin(string callId, string admin, string customDataAsJson) => Send(
        _audioClient.ClaimAdminAsync, new ClaimAdminRequest { CallId = callId, AdminId = admin, DataAsJson = customDataAsJson }, reply => IsDone(reply.Status));

    public Task<VLAPIResponse<bool>> UpdateCall(string callId, string customDataAsJson) => Send(
        _audioClient.UpdateCallAsync, new UpdateCallRequest { CallId = callId, DataAsJson = customDataAsJson }, reply => IsDone(reply.Status));

    /// <summary>
    /// Callers get the whole reply and must read its status themselves.
    /// </summary>
    public Task<VLAPIResponse<CallStatusReply>> CallStatus(string callId) => Send(
        _audioClient.CallStatusAsync, new CallStatusRequest { CallId = callId }, reply => reply);
}
