/*
 * Hands out voice tokens to players and turns down everything that concerns calls between them.
 * Both token requests run through calls.OfPlayer and end in the same Issue method, so they differ
 * only in the type of the reply. The other methods look nothing up and keep no state: each gives a
 * fixed refusal.
 */
using Api;
using Grpc.Core;

namespace Server;

/// <summary>Issues the tokens for the voice chat. Players only talk in rooms: calls can't be started, so none is ever found.</summary>
public sealed class AudioService(Calls calls, VoiceTokens tokens) : Audio.AudioBase
{
    public override Task<GenerateTokenReply> GenerateToken(GenerateTokenRequest request, ServerCallContext context) =>
        calls.OfPlayer(context, request.PlayerId, call => new GenerateTokenReply { Token = Issue(call, context) });

    public override Task<GenerateAgoraTokenReply> GenerateAgoraToken(GenerateAgoraTokenRequest request, ServerCallContext context) =>
        calls.OfPlayer(context, request.PlayerId, call => new GenerateAgoraTokenReply { Token = Issue(call, context) });

    public override Task<StartCallReply> StartCall(StartCallRequest request, ServerCallContext context) => calls.Refused<StartCallReply>(context);

    /// <summary>
    /// The request isn't read: as StartCall never creates a call, not found is right for whatever
    /// it asks.
    /// </summary>
    public override Task<CallStatusReply> CallStatus(CallStatusRequest request, ServerCallContext context) =>
        calls.Refused<CallStatusReply>(context, code: ErrorCode.AudioCallStatusNotFound);

    public override Task<ClaimAdminReply> ClaimAdmin(ClaimAdminRequest request, ServerCallContext context) =>
        calls.Refused<ClaimAdminReply>(context, code: ErrorCode.AudioClaimAdminCallNotFound);

    public override Task<UpdateCallReply> UpdateCall(UpdateCallRequest request, ServerCallContext context) =>
        calls.Refused<UpdateCallReply>(context, code: ErrorCode.AudioUpdateCallFailed);

    public override Task<EndCallReply> EndCall(EndCallRequest request, ServerCallContext context) =>
        calls.Refused<EndCallReply>(context, code: ErrorCode.AudioEndCallAlreadyEnded);

    /// <summary>
    /// The token is made from the account id and the device, which is looked up in the store by the
    /// session token of the request. Use this only inside calls.OfPlayer, which throws first if
    /// there is no valid session.
    /// </summary>
    string Issue(PlayerCall call, ServerCallContext context) => tokens.Issue(call.Account.Id, Sessions.DeviceOf(call.Store, Calls.TokenOf(context))!);
}
