/*
 * Shows the events that players can sign up for, signs them up and approves them early. Each
 * method looks up its list by id in signUps, except FetchAvailable, which describes them all. The
 * lists are shared by all players, while signUps gets the game record to work out how each one
 * stands.
 */
using Api;
using Grpc.Core;

namespace Server;

public sealed class SignUpService(Calls calls, SignUps signUps) : PreRegistration.PreRegistrationBase
{
    public override Task<FetchPreRegistrationReply> Fetch(FetchPreRegistrationRequest request, ServerCallContext context) =>
        calls.InGame<FetchPreRegistrationReply>(context, request.PlayerId, (call, game) =>
        {
            if (signUps.Find(request.PreRegistrationId) is not { } list)
                return Calls.ReplyWith<FetchPreRegistrationReply>(ErrorCode.PreregistrationNotFound);
            return new() { PreRegistration = signUps.Describe(game, list, call.Now) };
        });

    public override Task<FetchAvailablePreRegistrationReply> FetchAvailable(FetchAvailablePreRegistrationRequest request, ServerCallContext context) =>
        calls.InGame<FetchAvailablePreRegistrationReply>(context, request.PlayerId, (call, game) => new()
        {
            PreRegistrations = { signUps.Lists.Select(list => signUps.Describe(game, list, call.Now)) },
        });

    public override Task<PreRegisterReply> PreRegister(PreRegisterRequest request, ServerCallContext context) =>
        calls.InGame<PreRegisterReply>(context, request.PlayerId, (call, game) =>
        {
            // An unknown id ends the condition before SignUp runs. The client gets
            // PreregistrationNotFound in that case and also when SignUp returns false, so the code
            // alone doesn't tell which it was.
            var isSignedUp = signUps.Find(request.PreRegistrationId) is { } list && signUps.SignUp(game, list, call.Now);
            return Calls.ReplyWith<PreRegisterReply>(isSignedUp ? ErrorCode.Success : ErrorCode.PreregistrationNotFound);
        });

    /// <summary>Lets the player into the event before it begins, if they have done its checklist.</summary>
    public override Task<ApprovePreRegistrationReply> ApprovePreRegistration(ApprovePreRegistrationRequest request, ServerCallContext context) =>
        calls.InGame<ApprovePreRegistrationReply>(context, request.PlayerId, (call, game) =>
        {
            // As in PreRegister, an unknown list and a refusal by Approve give the same code.
            var isApproved = signUps.Find(request.PreRegistrationId) is { } list && signUps.Approve(call, game, list);
            return Calls.ReplyWith<ApprovePreRegistrationReply>(isApproved ? ErrorCode.Success : ErrorCode.PreregistrationNotFound);
        });
}
